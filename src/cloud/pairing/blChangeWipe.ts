import { createValeurPartagee } from '../../ui/createValeurPartagee';

type BlChange = {
  readonly previousBl: string;
  readonly newBl: string;
  /** How many sales no back office has. */
  readonly unsent: number;
};
type Question = {
  readonly what: BlChange | 'becomesDisplay';
  readonly answer: (goesOn: boolean) => void;
};

/** What is being asked, or waits for a host to ask it. */
export const blChangeQuestion = createValeurPartagee<Question | null>(null);

/** A newer question answers the older with no. */
function ask(what: Question['what']): Promise<boolean> {
  blChangeQuestion.get()?.answer(false);
  return new Promise((resolve) => {
    const answer = (goesOn: boolean) => {
      blChangeQuestion.set(null);
      resolve(goesOn);
    };
    blChangeQuestion.set({ what, answer });
  });
}

/** Whether the register may be wiped for another business location. */
export const requestBlChangeWipeConfirm = (change: BlChange): Promise<boolean> => ask(change);

/** Whether a register that has something to sell, or has sold, may become a customer display. */
export const requestDisplayConfirm = (): Promise<boolean> => ask('becomesDisplay');

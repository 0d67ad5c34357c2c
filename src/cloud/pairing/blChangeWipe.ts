import { createValeurPartagee } from '../../ui/createValeurPartagee';

type BlChange = {
  readonly previousBl: string;
  readonly newBl: string;
  /** How many sales no back office has. */
  readonly unsent: number;
};
type Question = BlChange & { readonly answer: (wipes: boolean) => void };

/** What is being asked, or waits for a host to ask it. */
export const blChangeQuestion = createValeurPartagee<Question | null>(null);

/** Whether the register may be wiped for another business location. A newer question answers the older with no. */
export function requestBlChangeWipeConfirm(change: BlChange): Promise<boolean> {
  blChangeQuestion.get()?.answer(false);
  return new Promise((resolve) => {
    const answer = (wipes: boolean) => {
      blChangeQuestion.set(null);
      resolve(wipes);
    };
    blChangeQuestion.set({ ...change, answer });
  });
}

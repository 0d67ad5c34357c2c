import { createValeurPartagee } from '../../ui/createValeurPartagee';

export type SeedingChoice = 'adopt' | null;

type Question = {
  readonly answer: (choice: SeedingChoice) => void;
  readonly answered: Promise<SeedingChoice>;
};

/** What is being asked; `SeedingChoiceHost` shows it. */
export const seedingQuestion = createValeurPartagee<Question | null>(null);

/** There is nobody to ask as long as no host is drawn. */
export const seedingHost = { isMounted: false };

/** Whether the register takes over the back office's catalogue; whoever asks meanwhile gets the same answer. */
export function requestSeedingChoice(): Promise<SeedingChoice> {
  const asked = seedingQuestion.get();
  if (asked) return asked.answered;
  if (!seedingHost.isMounted) return Promise.resolve(null);
  let answer: Question['answer'] = () => {};
  const answered = new Promise<SeedingChoice>((resolve) => {
    answer = (choice) => {
      seedingQuestion.set(null);
      resolve(choice);
    };
  });
  seedingQuestion.set({ answer, answered });
  return answered;
}

/** Left to the browser: nothing of it waits for the page. */
const moving = (milliseconds: number, from: object): object => ({
  animationKeyframes: { from },
  animationDuration: `${milliseconds}ms`,
  animationTimingFunction: 'ease-out',
});

export const fadeIn = moving(500, { opacity: 0 });
export const riseIn = moving(260, { opacity: 0, transform: 'translateY(10px)' });

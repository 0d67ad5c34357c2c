const EVERY = 180_000;

let timer: ReturnType<typeof setInterval> | undefined;

/** Keeps a register that runs for weeks from growing. */
export const MemoryOptimizationService = {
  /** Releases what is no longer in use, where the browser was started so that a page may ask for it. */
  async safeMemoryOptimization(): Promise<boolean> {
    try {
      globalThis.gc?.();
      return true;
    } catch (error) {
      console.error("❌ Erreur lors de l'optimisation sécurisée:", error);
      return false;
    }
  },

  /** Releases memory now and every few minutes; returns the function that ends it. */
  startRuntimeMemoryMonitoring(): () => void {
    void MemoryOptimizationService.safeMemoryOptimization();
    clearInterval(timer);
    timer = setInterval(MemoryOptimizationService.safeMemoryOptimization, EVERY);
    return () => clearInterval(timer);
  },
};

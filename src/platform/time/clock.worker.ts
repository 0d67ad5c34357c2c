// Posts an empty message every second, which steadyInterval counts.
setInterval(() => postMessage(null), 1000);

// How the program deals with the machine's memory.
#pragma once

// Large pieces go back to the machine as soon as they are freed. Otherwise one large answer from a server
// raises what the program keeps until it ends. All threads share one heap, as each would keep its own as
// large as it once was. For main, before anything else.
void GiveFreedMemoryBack();
// Small ones stay, for the next that are needed, until this is called. It takes some milliseconds.
void GiveSmallPiecesBack();
// What the program has of the machine's memory, with the files that it reads as if they were memory.
double ResidentMegabytes();

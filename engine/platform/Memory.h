// How the program deals with the machine's memory.
#pragma once

// Large pieces go back to the machine as soon as they are freed. Otherwise one large answer from a server
// raises what the program keeps, for each thread that takes one, until it ends. For main, before anything
// else.
void GiveFreedMemoryBack();

// Keeps the errors of a run for whoever has to find out what happened: a file "Error_<ticks>.txt" in the
// folder "ErrorLog" among the persistent ones, made with the first error. They still show in the terminal.
#pragma once

void WriteErrorLog();

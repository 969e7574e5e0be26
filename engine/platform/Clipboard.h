// The desktop's clipboard. Without a display it is kept inside the program.
#pragma once

#include <string>

std::string ClipboardText();
void SetClipboardText(const std::string& text);

#include "framework/ui/ZVScrollRect.h"

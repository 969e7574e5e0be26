#include "framework/TimeScale.h"

// The game's own code has no namespace and uses the framework's names as they stand.
#pragma once

namespace Zavel::UI {}
namespace Zavel::Exceptions {}
using namespace Zavel;
using namespace Zavel::UI;
using namespace Zavel::Exceptions;

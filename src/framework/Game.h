#pragma once
// Everything above the SDK lives in the namespace Game and uses the names of the lower layers without a prefix.
namespace Platform {}
namespace Framework {
class Feature;
}
namespace Sdk {}

namespace Game {
using namespace Platform;
using namespace Framework;
using namespace Sdk;
}

#pragma once
// Everything above the SDK lives in the namespace Game and calls the layers below by their plain names.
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

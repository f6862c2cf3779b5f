#include "framework/Manager.h"

#include <string>
#include <utility>

#include "platform/core/Log.h"

namespace Framework {

Platform::Node& Detail::CreateManagerNode(const Platform::ComponentType& type) {
    bool late = Platform::App::IsQuitting();
    std::string name = type.name + " (Singleton)";
    if (late) Platform::Log::Warning("{0} was asked for while the program ends", name);
    return *Platform::Node::Create(std::move(name), late ? nullptr : &Platform::Node::Root());
}

}

#pragma once
#include <functional>
#include <memory>
#include <string>

namespace Platform {

struct ViewTemplate;

// Does the slow part of a view's first creation ahead of time: it is parsed, and if it names atlases that are not
// loaded, a worker unpacks them and it is parsed again. `ready` gets the template, or null if there is no such view,
// perhaps inside this call. The view stays quick to create for as long as somebody holds the template. The path is a
// full one, as for Views::TryCreate.
void PrepareView(const std::string& path, std::function<void(std::shared_ptr<ViewTemplate>)> ready);

}

#include "assetbuilder/CheckViews.h"

#include <memory>

#include "assetbuilder/Art.h"
#include "assetbuilder/Source.h"
#include "assetbuilder/Tables.h"
#include "platform/animation/AnimationController.h"
#include "platform/draw/Texture.h"
#include "platform/effects/Effect.h"
#include "platform/scene/Node.h"
#include "platform/scene/Tree.h"
#include "platform/views/ViewReader.h"

void CheckViews(Source& source, const Art& art, const Texts& texts) {
    Platform::ViewSources sources;
    sources.sprite = [&](const std::string& name) -> Platform::SpritePtr {
        return art.HasSprite(name) ? std::make_shared<Platform::Sprite>() : nullptr;
    };
    sources.effect = [&](const std::string& name) {
        return source.files.count("effects/" + name + ".xml") ? std::make_shared<Platform::Effect>() : nullptr;
    };
    sources.hasText = [&](const std::string& key) { return texts.Has(key); };
    sources.animate = [&](Platform::Node&, const std::string& name) {
        return source.files.count("animations/" + name + ".xml") > 0;
    };
    sources.attach = [](Platform::Node&, const std::string&) { return true; };  // classes are the program's

    for (const char* folder : {"animations/", "worlds/animations/", "rooms/animations/"})
        ForFiles(source, folder, ".xml", [&](const std::string& file, const std::string& xml) {
            Platform::ReadController(xml, sources.sprite,
                                     [&](int line, const std::string& what) { source.problems.Add(file, line, what); });
        });
    ForFiles(source, "effects/", ".xml", [&](const std::string& file, const std::string& xml) {
        Platform::ReadEffect(xml, sources.sprite,
                             [&](int line, const std::string& what) { source.problems.Add(file, line, what); });
    });

    Platform::ViewReader reader(std::move(sources));
    ForFiles(source, "views/", ".xml", [&](const std::string& file, const std::string& xml) {
        if (FolderOf(file) == "views") reader.ReadLibrary(xml, file);
    });
    ForFiles(source, "views/", ".xml", [&](const std::string& file, const std::string& xml) {
        if (FolderOf(file) != "views") reader.Read(xml, file)->DestroyNow();
    });
    ForFiles(source, "worlds/", "/surface.xml",
             [&](const std::string& file, const std::string& xml) { reader.Read(xml, file)->DestroyNow(); });
    ForFiles(source, "rooms/effects/", ".xml",
             [&](const std::string& file, const std::string& xml) { reader.Read(xml, file)->DestroyNow(); });
    Platform::Tree::Sweep();  // The builder runs no frames, which would free the destroyed nodes.
    for (const Platform::ViewProblem& problem : reader.Problems())
        source.problems.Add(problem.file, problem.line, problem.what);
}

#pragma once

#include "engine/scene/Scene.h"

#include <filesystem>
#include <future>

class JsonDocument;

// Scenes from data/scenes/NAME.json; data/scenes.json lists the scenes that have an index. Another thread reads and
// parses the files.
class SceneFiles : public SceneSource
{
public:
    explicit SceneFiles(std::filesystem::path dataFolder);
    ~SceneFiles() override;

    // Whether the game's data has such a scene. Its file may still turn out to be damaged.
    static bool Exists(const std::string& name);

    const std::vector<std::string>& List() const override { return _list; }
    bool IsReady(const std::string& name) override;
    std::vector<std::unique_ptr<GameObject>> Make(const std::string& name) override;

private:
    using Document = std::future<std::unique_ptr<JsonDocument>>;
    std::filesystem::path FileOf(const std::string& name) const;

    std::filesystem::path _folder;
    std::vector<std::string> _list;
    std::map<std::string, Document> _documents;
};

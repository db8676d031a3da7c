/*
 * Reads and parses scene files on other threads, then builds their objects on the caller's thread.
 * IsReady starts the read of a name at its first call and is then asked again until the result is
 * there. Make takes that result out of _documents, so a later IsReady for the same name reads the
 * file anew.
 */
#include "engine/scene/SceneFiles.h"

#include "engine/Application.h"
#include "engine/files/Files.h"
#include "engine/log/Log.h"
#include "engine/scene/ObjectReader.h"

SceneFiles::SceneFiles(std::filesystem::path dataFolder) : _folder(std::move(dataFolder))
{
    const std::filesystem::path file = _folder / "scenes.json";
    try
    {
        const JsonDocument document(Files::Read(file));
        if (!document.Root().IsList())
            throw JsonError("expected a list of names");
        // If an entry throws, the names before it stay in the list.
        for (JsonValue name = document.Root().First(); name != JsonValue(); name = name.Next())
            _list.emplace_back(name.Text());
    }
    catch (const std::exception& error)
    {
        Log::Exception("Can't read the list of scenes " + file.string() + ": ", error);
    }
}

// Stands here because the header only declares JsonDocument. Destroying a future of std::async
// waits for its thread.
SceneFiles::~SceneFiles() = default;

std::filesystem::path SceneFiles::FileOf(const std::string& name) const
{
    return _folder / "scenes" / (name + ".json");
}

bool SceneFiles::Exists(const std::string& name)
{
    return !name.empty() && Files::Exists(Application::Current().Settings().dataFolder / "scenes" / (name + ".json"));
}

bool SceneFiles::IsReady(const std::string& name)
{
    Document& document = _documents[name];
    if (!document.valid())
        document = std::async(
            std::launch::async, [file = FileOf(name)] { return std::make_unique<JsonDocument>(Files::Read(file)); });
    if (Application::Current().Settings().isStepped)
        document.wait(); // so that every run takes the same frames
    return document.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
}

std::vector<std::unique_ptr<GameObject>> SceneFiles::Make(const std::string& name)
{
    // IsReady must have been called for this name since the last Make, as get() needs a valid
    // future. It waits if the read still runs.
    Document pending = std::move(_documents[name]);
    _documents.erase(name);
    const std::string file = FileOf(name).string();
    std::unique_ptr<JsonDocument> document;
    try
    {
        document = pending.get();
        if (!document->Root()["objects"].IsList())
            throw JsonError("expected {\"objects\": [...]}");
    }
    catch (const JsonError& error)
    {
        throw JsonError(file + ": " + error.what());
    }
    return ObjectReader(file).Read(document->Root()["objects"]);
}

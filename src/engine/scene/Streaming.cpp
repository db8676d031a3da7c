/*
 * Loads the scenes of sectors near a region loader and unloads those farther away. Enabled sectors
 * stand in one list of the application; a loader goes through it at each Update, a member only
 * when it is enabled. A sector keeps its scene and the running load as a pair, set in Load and
 * cleared in Unload.
 */
#include "engine/scene/Streaming.h"

#include "engine/Application.h"

REGISTER_TYPE(StreamingSector)
REGISTER_TYPE(StreamingMember)
REGISTER_TYPE(RegionLoader)

namespace
{
// The enabled sectors of all scenes.
class Sectors : public System
{
public:
    static std::vector<Ref<StreamingSector>>& All() { return Application::Current().Get<Sectors>()._sectors; }

private:
    std::vector<Ref<StreamingSector>> _sectors;
};

// A sector is unloaded a little farther away than it is loaded, so that a player who walks along its border doesn't
// load and unload it all the time.
constexpr float unloadFactor = 1.2f;
} // namespace

// ---- Sectors ----

void StreamingSector::OnEnable()
{
    Sectors::All().push_back(*this);
}

void StreamingSector::OnDisable()
{
    std::erase(Sectors::All(), Ref<StreamingSector>(*this));
    Unload();
}

void StreamingSector::Load()
{
    if (_loading || _scene.empty())
        return;
    SceneManager& scenes = SceneManager::Current();
    _loading = scenes.Load(_scene, LoadMode::Additive);
    // Counts on Load having put the new scene at the end of the list already, though its content
    // is still to come.
    _loaded = scenes.Scenes().back();
}

void StreamingSector::Unload()
{
    if (std::exchange(_loading, nullptr))
        SceneManager::Current().Unload(std::exchange(_loaded, nullptr));
}

bool StreamingSector::IsLoaded() const
{
    return _scene.empty() || (_loading && _loading->IsDone());
}

void StreamingSector::Describe(Fields& fields)
{
    fields("size", _size);
    fields("scene", _scene);
}

// ---- Members and loaders ----

void StreamingMember::OnEnable()
{
    _sectors.clear();
    for (const Ref<StreamingSector>& sector : Sectors::All())
        if (sector->GetBounds().Contains(GetTransform().Position()))
            _sectors.push_back(sector);
}

bool RegionLoader::IsRegionLoaded() const
{
    const Bounds region(GetTransform().Position(), _loadSize / 2.0f);
    // Sectors outside the box don't count, so without sectors the region is loaded.
    return std::ranges::all_of(
        Sectors::All(),
        [&](const auto& sector) { return sector->IsLoaded() || !sector->GetBounds().Intersects(region); });
}

void RegionLoader::Update()
{
    const Bounds region(GetTransform().Position(), _loadSize / 2.0f);
    const Bounds wider(GetTransform().Position(), _loadSize / 2.0f * unloadFactor);
    // With the default size of 200 the boxes reach 100 and 120 from the loader. A sector whose
    // near side is at x = 150 loads when the loader gets to x = 50 and unloads when it is back
    // below 30.
    for (const Ref<StreamingSector>& sector : Sectors::All())
        if (const Bounds bounds = sector->GetBounds(); bounds.Intersects(region))
            sector->Load();
        else if (!bounds.Intersects(wider))
            sector->Unload();
}

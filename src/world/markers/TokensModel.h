#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Component.h"
#include "world/markers/SideTask.h"

class Transform;

namespace Game
{
// How one kind of marker looks. Its size and colour change from the near to the far distance; beyond that it is
// hidden.
struct TokenConfigData
{
    std::string sprite;
    Color nearColor{1, 1, 1, 1};
    Color maxColor{1, 1, 1, 1};
    float nearDistance = 20; // metres
    float maxDistance = 900;
    float scaleNear = 0.8f;
    float scaleMax = 0.2f;
    float ScaleAt(float distance) const;
    Color ColorAt(float distance) const;
    void Describe(Fields& fields);

private:
    float ShareOf(float distance) const; // 0 near .. 1 far
};

struct TokenData
{
    std::string key;
    int configIdx = 0;
    Vector3 position;        // in the world
    Ref<ISideTask> sideTask; // to which it leads, or none
    std::string words;       // shown above it
    bool IsAside() const { return sideTask && sideTask->IsAside(); }
};

// In the middle of an area that lies apart from the rest of its scene, as a cellar far below. From the one side,
// markers on the other side lead to the passage between them.
class MarkerPassage : public Component
{
public:
    // Where a marker of the place points for somebody who looks from the eye.
    Vector3 Lead(const Vector3& place, const Vector3& eye) const;

    void OnEnable() override;
    void OnDisable() override;
    void Describe(Fields& fields) override;

private:
    bool IsInside(const Vector3& place) const;

    Vector3 _size{100, 100, 100}; // of the area
    Ref<Transform> _wayIn;        // outside
    Ref<Transform> _wayOut;       // inside
};
} // namespace Game

namespace Game::Models
{
// Markers that lead the player to places in the world. Any feature shows one under a key of its own:
//     _tokensModel->ShowToken("treasurePlace", 6, place);
class TokensModel : public Component
{
public:
    // If the key is already shown, this only writes a line to the log.
    void ShowToken(const std::string& key, int configIdx, const Vector3& position, Ref<ISideTask> sideTask = {});
    // These do nothing for an unknown key.
    void HideToken(const std::string& key);
    void UpdateToken(const std::string& key, const Vector3& position);
    void SetWords(const std::string& key, std::string_view words);
    void HideAll();
    void ReshowAll();

    int TokensCount() const { return static_cast<int>(_tokens.size()); }
    const std::vector<TokenData>& Tokens() const { return _tokens; } // in the order in which they were shown
    const TokenData* Find(std::string_view key) const;               // none if it isn't shown
    const TokenConfigData& Config(const TokenData& token) const;
    const Color& AsideColor() const { return _asideColor; } // of all markers that aren't the story's
    // Where it leads somebody who looks from the eye: to its place, or to a passage on the way there.
    Vector3 Lead(const TokenData& token, const Vector3& eye) const;
    std::vector<Ref<MarkerPassage>> Passages; // of the present scene

    // For markers that stand in the world; see TokensViewWorld.
    const Ref<GameObject>& WorldTokenPrefab() const { return _worldTokenPrefab; }
    float PixelsInMeter() const { return _pixelsInMeter; }

    Event<const std::string&, const Vector3&> onShow;
    Event<const std::string&> onHide;

    void Describe(Fields& fields) override;

private:
    std::vector<TokenData> _tokens;
    std::vector<TokenConfigData> _tokenConfigs;
    Color _asideColor{1, 1, 1, 1};
    Ref<GameObject> _worldTokenPrefab;
    float _pixelsInMeter = 100;
};
} // namespace Game::Models

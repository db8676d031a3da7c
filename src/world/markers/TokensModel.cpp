/*
 * Keeps the list of markers and tells listeners when one comes or goes; moving one or changing its
 * words raises no event, so whoever draws them reads the list. Configs turn a distance into size
 * and colour. Passages enter themselves in the model while enabled, and Lead sends a marker
 * through them when the eye and the place are on different sides.
 */
#include "world/markers/TokensModel.h"

#include "core/extensions/Extensions.h"
#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "engine/log/Log.h"
#include "engine/tween/Tween.h"

namespace Game
{
REGISTER_TYPE(MarkerPassage)

void TokenConfigData::Describe(Fields& fields)
{
    fields("sprite", sprite);
    fields("nearColor", nearColor);
    fields("maxColor", maxColor);
    fields("nearDistance", nearDistance);
    fields("maxDistance", maxDistance);
    fields("scaleNear", scaleNear);
    fields("scaleMax", scaleMax);
}

float TokenConfigData::ShareOf(float distance) const
{
    // With the default distances of 20 and 900, 460 metres give 440 / 880 = 0.5, and so a scale of
    // 0.5, midway between 0.8 and 0.2. Nearer or farther places keep the end values.
    return std::clamp((distance - nearDistance) / (maxDistance - nearDistance), 0.0f, 1.0f);
}

float TokenConfigData::ScaleAt(float distance) const
{
    return std::lerp(scaleNear, scaleMax, ShareOf(distance));
}

Color TokenConfigData::ColorAt(float distance) const
{
    return Between(nearColor, maxColor, ShareOf(distance));
}

void MarkerPassage::OnEnable()
{
    Core::Model<Models::TokensModel>()->Passages.push_back(this);
}

void MarkerPassage::OnDisable()
{
    // The model may be gone already by the time a passage is disabled.
    if (const auto tokens = Core::Model<Models::TokensModel>())
        std::erase(tokens->Passages, this);
}

bool MarkerPassage::IsInside(const Vector3& place) const
{
    const Vector3 away = glm::abs(place - GetTransform().Position());
    // _size is the whole width, so 100 reaches 50 to each side. The box follows the world's axes,
    // however the object is turned, and its faces belong to it.
    return glm::all(glm::lessThanEqual(away, _size / 2.0f));
}

Vector3 MarkerPassage::Lead(const Vector3& place, const Vector3& eye) const
{
    const bool isInside = IsInside(eye);
    if (IsInside(place) == isInside)
        return place;
    // Somebody inside is led to the exit on his own side, somebody outside to the entrance on his.
    return (isInside ? _wayOut : _wayIn)->Position();
}

void MarkerPassage::Describe(Fields& fields)
{
    fields("size", _size);
    fields("wayIn", _wayIn);
    fields("wayOut", _wayOut);
}
} // namespace Game

namespace Game::Models
{
REGISTER_TYPE(TokensModel, Order::Model)

void TokensModel::ShowToken(const std::string& key, int configIdx, const Vector3& position, Ref<ISideTask> sideTask)
{
    // The first call wins: a second one with the same key changes neither the position nor the
    // config. UpdateToken moves a marker.
    if (std::ranges::find(_tokens, key, &TokenData::key) != _tokens.end())
    {
        Log::Info("Token " + key + " exist");
        return;
    }
    // Added before the event, so that a listener already finds it by its key.
    _tokens.push_back({key, configIdx, position, std::move(sideTask), ""});
    onShow(key, position);
}

void TokensModel::HideToken(const std::string& key)
{
    const auto found = std::ranges::find(_tokens, key, &TokenData::key);
    if (found == _tokens.end())
        return;
    const std::string hidden = std::move(found->key); // a copy, as the caller may have passed the token's own key
    // Erased before the event, so that listeners see the list and its count without it.
    _tokens.erase(found);
    onHide(hidden);
}

void TokensModel::UpdateToken(const std::string& key, const Vector3& position)
{
    if (const auto found = std::ranges::find(_tokens, key, &TokenData::key); found != _tokens.end())
        found->position = position;
}

void TokensModel::SetWords(const std::string& key, std::string_view words)
{
    if (const auto found = std::ranges::find(_tokens, key, &TokenData::key); found != _tokens.end())
        found->words = words;
}

void TokensModel::HideAll()
{
    // Goes through a copy, because HideToken erases from the list itself.
    for (const TokenData& token : std::vector(_tokens))
        HideToken(token.key);
}

void TokensModel::ReshowAll()
{
    // Raises the event again for markers that are already in the list, which ShowToken would
    // refuse to do. The copy lets a listener change the list meanwhile.
    for (const TokenData& token : std::vector(_tokens))
        onShow(token.key, token.position);
}

const TokenData* TokensModel::Find(std::string_view key) const
{
    const auto found = std::ranges::find(_tokens, key, &TokenData::key);
    // Points into the list, so it mustn't be kept past the next marker shown or hidden.
    return found == _tokens.end() ? nullptr : &*found;
}

const TokenConfigData& TokensModel::Config(const TokenData& token) const
{
    // Stands in for an index without a config. It is static because the caller gets a reference.
    static const TokenConfigData plain;
    return Extensions::IndexOutOfRange(_tokenConfigs, token.configIdx)
               ? plain
               : _tokenConfigs[static_cast<std::size_t>(token.configIdx)];
}

Vector3 TokensModel::Lead(const TokenData& token, const Vector3& eye) const
{
    Vector3 place = token.position;
    // Each passage gets what the one before it returned, so their order can matter where areas
    // nest. The token's own position stays as it is.
    for (const Ref<MarkerPassage>& passage : Passages)
        place = passage->Lead(place, eye);
    return place;
}

void TokensModel::Describe(Fields& fields)
{
    fields("tokenConfigs", _tokenConfigs);
    fields("_asideColor", _asideColor);
    fields("_worldTokenPrefab", _worldTokenPrefab);
    fields("_pixelsInMeter", _pixelsInMeter);
}
} // namespace Game::Models

#include "world/markers/TokensView.h"

#include "core/ids/ViewConfigID.h"
#include "engine/camera/Camera.h"
#include "engine/math/Math.h"
#include "engine/scene/Template.h"
#include "engine/text/Format.h"
#include "engine/time/Time.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "ui/views/ViewsSystem.h"
#include "world/markers/TokensModel.h"

namespace Game::Views
{
REGISTER_TYPE(TokenSingle)
REGISTER_TYPE(TokensView)

void TokenSingle::Describe(Fields& fields)
{
    fields("_text", _text);
    fields("_image", _image);
    fields("_arrowImage", _arrowImage);
    fields("arrow", _arrow);
    fields("_plate", _plate);
    fields("_sidePlate", _sidePlate);
    fields("_words", _words);
    fields("_wordsText", _wordsText);
}

void TokenSingle::Init(const std::string& key, const std::string& sprite)
{
    _key = key;
    _borderShare.reset();
    _text->SetText("");
    SetWords("");
    _image->SetSprite(sprite);
    GetTransform().SetLocalScale({0, 0, 0}); // hidden until it has a position
}

void TokenSingle::SetTokenData(const Look& look)
{
    GetComponent<RectTransform>()->SetAnchoredPosition(look.position);
    GetTransform().SetLocalScale(Vector3(look.scale));
    _image->SetColor(look.color);
    _text->SetText(look.text);
    _text->SetColor(look.color);
    SetIsAside(look.isAside);
    _arrow->GetGameObject().SetActive(look.isArrow);
    if (!look.isArrow)
        return;
    const Vector2 way = look.position - look.center;
    _arrow->GetTransform().SetLocalEulerAngles({0, 0, glm::degrees(std::atan2(-way.x, way.y))});
    _arrowImage->SetColor(look.color);
}

float TokenSingle::GlideTo(bool isAtBorder)
{
    constexpr float speed = 5; // a second
    const float wanted = isAtBorder ? 1.0f : 0.0f;
    _borderShare = Math::MoveTowards(_borderShare.value_or(wanted), wanted, speed * Time::UnscaledDeltaTime());
    return *_borderShare;
}

void TokenSingle::SetIsAside(bool isAside)
{
    if (_sidePlate->IsActiveSelf() == isAside)
        return;
    _plate->SetActive(!isAside);
    _sidePlate->SetActive(isAside);
    PutInFront(!isAside);
}

void TokenSingle::PutInFront(bool isInFront)
{
    if (isInFront)
        GetTransform().SetAsLastSibling();
    else
        GetTransform().SetAsFirstSibling();
}

void TokenSingle::SetWords(std::string_view words, bool areBelow)
{
    _wordsText->SetText(words);
    const auto box = _words->GetComponent<RectTransform>();
    const float edge = areBelow ? 0.0f : 1.0f;
    box->SetAnchors({0.5f, edge}, {0.5f, edge});
    box->SetPivot({0.5f, 1 - edge});
    box->SetAnchoredPosition({0, areBelow ? -44 : 14}); // the distance stands below the marker, too
    if (_words->IsActiveSelf() == !words.empty())
        return;
    _words->SetActive(!words.empty());
    PutInFront(!words.empty() || _plate->IsActiveSelf()); // no other marker may cover them
}

void TokensView::Describe(Fields& fields)
{
    fields("cahceCount", _cahceCount);
    fields("vertivalSpacing", _vertivalSpacing);
    fields("horisontalSpacing", _horisontalSpacing);
    fields("leftSpacing", _leftSpacing);
    fields("buttonsSpacing", _buttonsSpacing);
    fields("sightSpacing", _sightSpacing);
    fields("template", _template);
}

void TokensView::Awake()
{
    _rightSpacing = _horisontalSpacing;
    for (int i = 0; i < _cahceCount; ++i)
        _cachedTokens.push_back(Instantiate(_template, &GetTransform()));
}

void TokensView::AddToken(const std::string& key, const std::string& sprite)
{
    if (_cachedTokens.empty())
        return;
    const Ref<TokenSingle> token = _cachedTokens.front();
    _cachedTokens.erase(_cachedTokens.begin());
    _activeTokens.push_back(token);
    token->Init(key, sprite);
    token->GetGameObject().SetActive(true);
}

void TokensView::DeleteToken(const std::string& key)
{
    const auto found = std::ranges::find(_activeTokens, key, [](const auto& token) { return token->Key(); });
    if (found != _activeTokens.end())
    {
        (*found)->GetGameObject().SetActive(false);
        _cachedTokens.push_back(*found);
        _activeTokens.erase(found);
    }
    if (_activeTokens.empty())
        onHideLast();
}

void TokensView::DeleteAll()
{
    for (const auto& token : std::exchange(_activeTokens, {}))
    {
        token->GetGameObject().SetActive(false);
        _cachedTokens.push_back(token);
    }
}

void TokensView::MakeRoomForButtons()
{
    constexpr ViewConfigID buttons[] = {
        ViewConfigID::PlaceButton, ViewConfigID::PlacePartButton, ViewConfigID::PlaceReplacedButtonConfig,
        ViewConfigID::ReplaceButtonConfig, ViewConfigID::AimButton};
    constexpr float speed = 1200; // a second; markers that jump aside would draw the eye
    const auto views = ViewsSystem::Instance();
    const bool isNeeded = std::ranges::any_of(buttons, [&](ViewConfigID id) { return views->IsShow(id); });
    const float spacing = isNeeded ? std::max(_buttonsSpacing, _horisontalSpacing) : _horisontalSpacing;
    _rightSpacing = Math::MoveTowards(_rightSpacing, spacing, speed * Time::UnscaledDeltaTime());
}

TokensView::Place TokensView::ConvertPosition(const Vector3& screenPoint, float lift) const
{
    const auto layer = GetComponent<RectTransform>();
    const Vector2 size = layer->Size();
    const Rect pixels = layer->WorldRect();
    const Vector2 point = (Vector2(screenPoint) - pixels.Min()) * (size.y / pixels.height) + Vector2(0, lift);

    const Vector2 middle = size / 2.0f;
    const Vector2 reach = middle - Vector2(_rightSpacing, _vertivalSpacing);
    const Vector2 reachLeft(middle.x - std::max(_leftSpacing, _horisontalSpacing), reach.y); // and down
    const Vector2 way = point - middle;
    const float distance = glm::length(way);
    const Vector2 share = distance > 1e-5f ? glm::abs(way / distance) : Vector2(0, 0);
    const Vector2 least = middle - share * reachLeft, most = middle + share * reach;
    if (screenPoint.z < 0) // the projection is mirrored there, so the marker goes to the other side
    {
        const Vector2 opposite(middle.x > point.x ? most.x : least.x, middle.y > point.y ? most.y : least.y);
        return {opposite, opposite, true};
    }
    const bool areButtonsThere = _rightSpacing > _horisontalSpacing;
    const Vector2 seenLeast = _sightSpacing;
    const Vector2 seenMost = size - Vector2(areButtonsThere ? _rightSpacing : _sightSpacing.x, _sightSpacing.y);
    const Vector2 seen = glm::clamp(point, seenLeast, seenMost);
    return {seen, glm::clamp(point, least, most), seen != point};
}

TokensView::Drawn TokensView::Judge(
    const Ref<TokenSingle>& single, const TokenData& token, const Models::TokensModel& model, const Camera& camera)
{
    constexpr float above = 106; // half a marker, and the distance below it
    const TokenConfigData& config = model.Config(token);
    const Vector3 eye = camera.GetTransform().Position(), target = model.Lead(token, eye);
    const Place place = ConvertPosition(camera.WorldToScreen(target), config.isAbove ? above : 0);
    const float distance = glm::distance(eye, target);

    TokenSingle::Look look{
        .position = glm::mix(place.inSight, place.atBorder, single->GlideTo(place.isAtBorder)),
        .isArrow = place.isAtBorder,
        .center = GetComponent<RectTransform>()->Size() / 2.0f,
        .isAside = token.IsAside()};
    if (distance < config.maxDistance && look.IsLookedAt())
    {
        look.scale = 1;
        look.color = config.nearColor;
        look.text = Text::Format("{0:f0} m", distance);
    }
    else if (distance < config.maxDistance)
    {
        look.scale = config.ScaleAt(distance);
        look.color = config.ColorAt(distance);
    }
    if (look.isAside)
        look.color = model.AsideColor();
    return {single, &token, distance, look};
}

void TokensView::LeaveOutCovered(std::vector<Drawn>& drawn)
{
    constexpr float width = 70; // of a marker's icon and half its rim
    std::ranges::stable_sort(drawn, {}, &Drawn::distance);
    for (auto far = drawn.begin(); far != drawn.end(); ++far)
        if (std::any_of(
                drawn.begin(), far,
                [&](const Drawn& near)
                {
                    return near.look.scale > 0 && near.token->configIdx == far->token->configIdx &&
                           near.token->sideTask == far->token->sideTask &&
                           glm::distance(near.look.position, far->look.position) < width * near.look.scale;
                }))
            far->look.scale = 0;
}

void TokensView::UpdateTokens(const Models::TokensModel& model, const Camera& camera)
{
    MakeRoomForButtons();
    std::vector<Drawn> drawn;
    for (const Ref<TokenSingle>& single : _activeTokens)
        if (const TokenData* const token = model.Find(single->Key()))
            drawn.push_back(Judge(single, *token, model, camera));
    LeaveOutCovered(drawn);

    const Drawn* told = nullptr;
    for (const Drawn& one : drawn)
    {
        one.single->SetTokenData(one.look);
        const bool isNear = one.distance < model.Config(*one.token).nearDistance && !one.look.isArrow;
        if (one.look.isAside && one.look.scale > 0 && (one.look.IsLookedAt() || isNear) &&
            (!told || one.look.Way() < told->look.Way()))
            told = &one;
    }
    TellAbout(told);
}

// Only the marker next to the middle shows its words: those of several would cover each other.
void TokensView::TellAbout(const Drawn* told)
{
    const Ref<TokenSingle> single = told ? told->single : nullptr;
    if (_told && _told != single)
        _told->SetWords("");
    _told = single;
    if (!_told)
        return;
    const bool isBelowTask = told->look.position.y > GetComponent<RectTransform>()->Size().y - _vertivalSpacing;
    _told->SetWords(told->token->sideTask->Words(), isBelowTask);
}
} // namespace Game::Views

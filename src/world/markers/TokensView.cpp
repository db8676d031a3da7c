/*
 * Draws the model's markers on a layer of the screen with a fixed stock of TokenSingle objects,
 * which pass between a cached and an active list. UpdateTokens does the work of a frame: it
 * projects each marker's target, holds it within the margins, and sets its look from the distance.
 * Then it picks the one side marker that may show its words, and at last sorts the markers, which
 * depends on whose words are shown.
 */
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
    _distance = look.distance;
    _plate->SetActive(!look.isAside);
    _sidePlate->SetActive(look.isAside);
    _arrow->GetGameObject().SetActive(look.isArrow);
    if (!look.isArrow)
        return;
    const Vector2 way = look.position - look.center;
    _arrow->GetTransform().SetLocalEulerAngles({0, 0, glm::degrees(std::atan2(-way.x, way.y))});
    _arrowImage->SetColor(look.color);
}

void TokenSingle::SetWords(std::string_view words)
{
    _wordsText->SetText(words);
    _words->SetActive(!words.empty());
}

float TokenSingle::Depth() const
{
    // Words count as nearest of all, so that they lie on top; markers on a side plate count as
    // farthest and lie beneath the others.
    if (_words->IsActiveSelf())
        return 0;
    return _sidePlate->IsActiveSelf() ? std::numeric_limits<float>::max() : _distance;
}

void TokensView::Describe(Fields& fields)
{
    fields("cahceCount", _cahceCount);
    fields("vertivalSpacing", _vertivalSpacing);
    fields("horisontalSpacing", _horisontalSpacing);
    fields("leftSpacing", _leftSpacing);
    fields("buttonsSpacing", _buttonsSpacing);
    fields("template", _template);
}

void TokensView::Awake()
{
    _rightSpacing = _horisontalSpacing;
    // The stock doesn't grow later, so _cahceCount is the most markers that can be on the screen
    // at once.
    for (int i = 0; i < _cahceCount; ++i)
        _cachedTokens.push_back(Instantiate(_template, &GetTransform()));
}

void TokensView::AddToken(const std::string& key, const std::string& sprite)
{
    // With the stock used up the marker isn't drawn, though the model still has it. It doesn't
    // appear by itself when another becomes free.
    if (_cachedTokens.empty())
        return;
    const Ref<TokenSingle> token = _cachedTokens.front();
    _cachedTokens.erase(_cachedTokens.begin());
    _activeTokens.push_back(token);
    token->Init(key, sprite);
    token->GetTransform().SetAsLastSibling();
    token->GetGameObject().SetActive(true);
}

void TokensView::DeleteToken(const std::string& key)
{
    const auto found = std::ranges::find(_activeTokens, key, [](const auto& token) { return token->Key(); });
    if (found != _activeTokens.end())
    {
        (*found)->GetGameObject().SetActive(false);
        // Back to the end of the stock, before the erase makes the iterator invalid.
        _cachedTokens.push_back(*found);
        _activeTokens.erase(found);
    }
    // Also reached for a key that has no marker here, so the event can come again while the layer
    // is empty.
    if (_activeTokens.empty())
        onHideLast();
}

void TokensView::DeleteAll()
{
    // The active list is emptied at once. Unlike DeleteToken, this doesn't raise onHideLast.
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
    // A change of spacing from 100 to 400 takes a quarter of a second. ConvertPosition reads the
    // value, so this runs before the markers are placed.
    _rightSpacing = Math::MoveTowards(_rightSpacing, spacing, speed * Time::UnscaledDeltaTime());
}

TokensView::Place TokensView::ConvertPosition(const Vector3& screenPoint) const
{
    const auto layer = GetComponent<RectTransform>();
    const Vector2 size = layer->Size();
    const Rect pixels = layer->WorldRect();
    // From pixels of the screen to units of the layer, counted from its lower left corner.
    const Vector2 point = (Vector2(screenPoint) - pixels.Min()) * (size.y / pixels.height);

    const Vector2 middle = size / 2.0f;
    const Vector2 reach = middle - Vector2(_rightSpacing, _vertivalSpacing);
    const Vector2 reachLeft(middle.x - std::max(_leftSpacing, _horisontalSpacing), reach.y); // and down
    const Vector2 way = point - middle;
    const float distance = glm::length(way);
    const Vector2 share = distance > 1e-5f ? glm::abs(way / distance) : Vector2(0, 0);
    // The limits depend on the direction, so the markers at the edge lie on a curve and not on a
    // rectangle. With the middle at (960, 540) and a reach of (860, 440), a point at (2560, 1740)
    // is (1600, 1200) away; its share is (0.8, 0.6), so it ends at (960 + 688, 540 + 264) = (1648,
    // 804).
    const Vector2 least = middle - share * reachLeft, most = middle + share * reach;
    const Vector2 clamped = glm::clamp(point, least, most);
    // A point within the limits comes out of the clamp unchanged, so the exact comparison tells
    // whether it was moved to the edge.
    if (screenPoint.z >= 0)
        return {clamped, clamped != point};
    // Points behind the camera are projected mirrored, so the marker goes to the other side.
    return {{middle.x > clamped.x ? most.x : least.x, middle.y > clamped.y ? most.y : least.y}, true};
}

void TokensView::UpdateTokens(const Models::TokensModel& model, const Camera& camera)
{
    static constexpr float squaredCenterRadius = 1000; // the marker shows its distance within this radius
    const Vector2 middle = GetComponent<RectTransform>()->Size() / 2.0f;
    Ref<TokenSingle> told;
    const TokenData* toldToken = nullptr;
    float toldWay = std::numeric_limits<float>::max();
    MakeRoomForButtons();
    for (const Ref<TokenSingle>& single : _activeTokens)
    {
        const auto token = std::ranges::find(model.Tokens(), single->Key(), &TokenData::key);
        // A marker that the model no longer has keeps its last look until it is deleted.
        if (token == model.Tokens().end())
            continue;
        const TokenConfigData& config = model.Config(*token);
        // The distance, too, is measured to where the marker leads: to a passage, if one lies
        // between, and not to the place behind it.
        const Vector3 eye = camera.GetTransform().Position(), target = model.Lead(*token, eye);
        const Place place = ConvertPosition(camera.WorldToScreen(target));
        const float distance = glm::distance(eye, target);
        const Vector2 way = place.position - middle;

        TokenSingle::Look look{
            .position = place.position,
            .distance = distance,
            .isArrow = place.isAtBorder,
            .center = middle,
            .isAside = token->IsAside()};
        const float squaredWay = glm::dot(way, way);
        const bool isLookedAt = squaredWay < squaredCenterRadius;
        // Beyond maxDistance neither branch runs, and the scale of 0 from Look keeps the marker
        // hidden. Near the middle, which is within about 32 units, it has full size and shows its
        // distance.
        if (distance < config.maxDistance && isLookedAt)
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
        // Replaces the colour for the distance, which is set above; the scale stays.
        if (look.isAside)
            look.color = model.AsideColor();
        single->SetTokenData(look);
        // Side markers are left out, as TellAbout alone decides on their words.
        if (!look.isAside)
            single->SetWords(token->words);
        const bool isNear = distance < config.nearDistance && !place.isAtBorder;
        // The marker told last is sorted to the end of the list, as its depth is 0. With equal
        // ways the later one wins here, so it keeps its words; with a plain "less" the other would
        // take them in the next frame.
        if (look.isAside && (isLookedAt || isNear) && squaredWay <= toldWay) // else two at one place take turns
        {
            told = single;
            // Points into the model's list, so it is good only while that list doesn't change; it
            // is used within this call.
            toldToken = &*token;
            toldWay = squaredWay;
        }
    }
    TellAbout(told, toldToken);
    // After TellAbout, since Depth asks whose words are shown.
    PutNearerInFront();
}

// Only the marker next to the middle shows its words: those of several would cover each other.
void TokensView::TellAbout(const Ref<TokenSingle>& single, const TokenData* token)
{
    // Also takes the words away when no marker is chosen now and single is none.
    if (_told && _told != single)
        _told->SetWords("");
    _told = single;
    // Set each frame, so that a change in the task's words shows. A chosen marker has a sideTask,
    // because IsAside is false without one.
    if (_told)
        _told->SetWords(token->sideTask->Words());
}

void TokensView::PutNearerInFront()
{
    const auto depth = [](const Ref<TokenSingle>& token) { return token->Depth(); };
    // Farthest first is the wanted order. While it holds, the scene's objects aren't touched.
    if (std::ranges::is_sorted(_activeTokens, std::greater(), depth))
        return;
    // Stable, so that markers of equal depth, such as all side markers without words, don't change
    // places. Each is then made the last sibling in turn, which leaves the nearest on top.
    std::ranges::stable_sort(_activeTokens, std::greater(), depth);
    for (const Ref<TokenSingle>& token : _activeTokens)
        token->GetTransform().SetAsLastSibling();
}
} // namespace Game::Views

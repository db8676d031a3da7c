#include "world/markers/TokensView.h"

#include "control/cursors/CursorViews.h"
#include "control/look/RaycastData.h"
#include "control/player/PlayerEventHandler.h"
#include "core/ids/ViewConfigID.h"
#include "core/ModelsSystem.h"
#include "engine/camera/Camera.h"
#include "engine/math/Math.h"
#include "engine/scene/Template.h"
#include "engine/text/Format.h"
#include "engine/time/Time.h"
#include "engine/ui/RectTransform.h"
#include "story/quests/notifications/QuestNotificationsModel.h"
#include "ui/cinematic/CinematicModel.h"
#include "ui/hud/ShownPlaces.h"
#include "ui/views/ViewsSystem.h"
#include "world/markers/TokensModel.h"
#include "world/markers/TokenTarget.h"

namespace Game::Views
{
REGISTER_TYPE(TokensView)

namespace
{
constexpr float halfMarker = 48;  // units
constexpr float roomSpeed = 1200; // units a second; markers that jump aside would draw the eye

// What a marker covers.
Rect PlaceOf(const TokenSingle::Look& look)
{
    const float reach = halfMarker * look.scale;
    return {look.position.x - reach, look.position.y - reach, 2 * reach, 2 * reach};
}

bool IsAiming()
{
    const auto player = Core::Model<Sundrift::PlayerEventHandler>();
    return player && player->Aim.Active();
}

bool Contains(const auto& all, const auto& one)
{
    return std::ranges::find(all, one) != all.end();
}

Rect Around(const Rect& one, const Rect& other)
{
    const Vector2 least = glm::min(one.Min(), other.Min()), size = glm::max(one.Max(), other.Max()) - least;
    return {least.x, least.y, size.x, size.y};
}

// The rectangle around an element and what stands beside it, as a name.
Rect WithChildren(const Transform& element)
{
    Rect all = element.GetComponent<RectTransform>()->WorldRect();
    for (int i = 0; i < element.ChildCount(); ++i)
        if (const Ref<Transform> child = element.Child(i); child->GetGameObject().IsActiveSelf())
            all = Around(all, WithChildren(*child));
    return all;
}

// What a column of notices covers now, in pixels. None if it is empty.
std::optional<Rect> Covered(const Transform& column)
{
    std::optional<Rect> all;
    for (int i = 0; i < column.ChildCount(); ++i)
        if (const Ref<Transform> notice = column.Child(i); notice->GetGameObject().IsActiveSelf())
        {
            const Rect place = notice->GetComponent<RectTransform>()->WorldRect();
            all = all ? Around(*all, place) : place;
        }
    return all;
}

// "7 m", or nothing once he is there.
std::string WayFromPlayer(const Vector3& place)
{
    constexpr float there = 3; // metres
    const auto player = Core::Model<Sundrift::PlayerEventHandler>();
    const float way = player ? Math::Distance(player->GetTransform().Position(), place) : 0;
    return way < there ? "" : Text::Format("{0:f0} m", way);
}
} // namespace

void TokensView::Describe(Fields& fields)
{
    fields("cahceCount", _cahceCount);
    fields("vertivalSpacing", _vertivalSpacing);
    fields("horisontalSpacing", _horisontalSpacing);
    fields("sideHeights", _sideHeights);
    fields("buttonsSize", _buttonsSize);
    fields("sightSpacing", _sightSpacing);
    fields("template", _template);
}

void TokensView::Awake()
{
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
        ViewConfigID::PlaceButton,
        ViewConfigID::PlacePartButton,
        ViewConfigID::PlaceReplacedButtonConfig,
        ViewConfigID::ReplaceButtonConfig,
        ViewConfigID::RotateButton,
        ViewConfigID::RotatePartButton,
        ViewConfigID::AimButton};
    const auto views = ViewsSystem::Instance();
    const bool isNeeded = std::ranges::any_of(buttons, [&](ViewConfigID id) { return views->IsShow(id); });
    _buttonsWidth =
        Math::MoveTowards(_buttonsWidth, isNeeded ? _buttonsSize.x : 0, roomSpeed * Time::UnscaledDeltaTime());
}

void TokensView::MakeRoomForNotices()
{
    constexpr float gap = 12;
    std::optional<Rect> notices;
    for (const Ref<Transform>& column : FindShownViews({ViewConfigID::PlayerStatus, ViewConfigID::ResourceMessages}))
    {
        const Ref<Transform> content = column->Find("Content");
        if (const std::optional<Rect> covered = Covered(content ? *content : *column))
            notices = notices ? Around(*notices, *covered) : *covered;
    }
    const float step = roomSpeed * Time::UnscaledDeltaTime();
    const Rect place = notices ? InLayer(*notices) : Rect();
    _noticesWidth = Math::MoveTowards(_noticesWidth, notices ? place.Max().x + gap : 0, step);
    if (notices)
        _noticesLow = Math::MoveTowards(_noticesLow, place.y - gap, step);
}

Rect TokensView::InLayer(const Rect& pixels) const
{
    const auto layer = GetComponent<RectTransform>();
    const Rect all = layer->WorldRect();
    const float scale = layer->Size().y / all.height;
    const Vector2 least = (pixels.Min() - all.Min()) * scale;
    return {least.x, least.y, pixels.width * scale, pixels.height * scale};
}

void TokensView::FindSign()
{
    _sign.reset();
    for (const auto& [id, views] : ViewsSystem::Instance()->ActiveViews())
        for (const Ref<IView>& view : views)
            if (const auto* const cursor = dynamic_cast<const CursorViewExtended*>(view.Get()))
                _sign = InLayer(WithChildren(cursor->GetTransform()));
    _usable.clear();
    const auto look = _sign ? Core::Model<Sundrift::PlayerEventHandler>()->RaycastData.Value() : nullptr;
    if (const Ref<GameObject> thing = look ? look->HitObject() : nullptr)
        if (const auto marked = thing->GetComponentInParent<TokenTarget>(); marked && marked->IsEnabled())
            _usable = marked->Key();
}

void TokensView::FindCards()
{
    using enum ViewConfigID;
    struct Card
    {
        ViewConfigID view;
        const char* part; // of the view, or none if it's all of it
    };
    constexpr Card cards[] = {
        {RecivedQuestItemConfig, nullptr},
        {RefusalConfig, nullptr},
        {QuestObjective, "News"}, // the task is at the edge
        {ZoneMessageConfig, nullptr},
        {BuildingSwitchButton, "Words"}};
    _cards.clear();
    for (const Card& card : cards)
        for (const Ref<Transform>& view : FindShownViews({card.view}))
        {
            const Ref<Transform> part = card.part ? view->Find(card.part) : view;
            if (part && part->GetGameObject().IsActiveSelf())
                _cards.push_back(InLayer(part->GetComponent<RectTransform>()->WorldRect()));
        }
    std::ranges::sort(_cards, std::greater(), &Rect::y); // from above
}

// The marker of the thing that the sign is about stands above it, wherever the thing's own middle is. So do others that
// would be under it. Markers behind a message stand below that.
void TokensView::KeepOffSign(TokenSingle& single, const TokenData& token, TokenSingle::Look& look) const
{
    const bool isAbout = _sign && _usable == token.key;
    if (isAbout)
    {
        look.position = _sign->Center();
        look.isArrow = false;
    }
    const Rect usual = PlaceOf(look);
    Rect place = usual;
    if (!look.isArrow && _sign && _sign->Overlaps(place))
        place.y = _sign->Max().y;
    else
        for (const Rect& card : _cards)
            if (card.Overlaps(place))
                place.y = card.y - place.height;
    look.position.y += single.GlideUp(place.y - usual.y);
}

float TokensView::LeftEdgeAt(float height) const
{
    constexpr float slope = 60; // so that a marker that passes them doesn't jump
    const float share = std::clamp((height + halfMarker - _noticesLow + slope) / slope, 0.0f, 1.0f);
    return std::lerp(_sightSpacing.x, std::max(_sightSpacing.x, _noticesWidth + halfMarker), share);
}

TokensView::Place TokensView::ConvertPosition(
    const Vector3& target, float lift, const Camera& camera, TokenSingle& single) const
{
    const auto layer = GetComponent<RectTransform>();
    const Vector2 size = layer->Size();
    const Rect pixels = layer->WorldRect();
    const Vector3 screenPoint = camera.WorldToScreen(target);
    const Vector2 point = (Vector2(screenPoint) - pixels.Min()) * (size.y / pixels.height) + Vector2(0, lift);
    const Vector2 border =
        single.GlideAlongBorder(BorderPlace(target, Vector3(point - size / 2.0f, screenPoint.z), camera, single));
    if (screenPoint.z <= 0)
        return {border, border, true, {}};
    Vector2 seen = glm::clamp(point, _sightSpacing, size - _sightSpacing);
    seen.x = std::max(seen.x, LeftEdgeAt(seen.y));
    // The buttons of bag and building stand below the settings.
    constexpr float column = 204, columnEnd = 400, slope = 60;
    const float height = std::clamp((seen.y - size.y + columnEnd + slope) / slope, 0.0f, 1.0f);
    seen.x = std::min(seen.x, size.x - std::lerp(_sightSpacing.x, column, height));
    const Vector2 corner(size.x - _buttonsWidth, _buttonsSize.y);
    const bool isAtButtons = _buttonsWidth > 0 && seen.x > corner.x && seen.y < corner.y;
    if (isAtButtons)
        seen.x = corner.x;
    constexpr float near = 110; // nobody needs an arrow to what is seen beside the marker
    const bool isAway = glm::distance(seen, point) > near;
    constexpr float partly = 60; // so far beyond the edge, most things still reach into the picture
    const Vector2 place = point - Vector2(0, lift);
    const bool isOnPicture = glm::clamp(place, Vector2(-partly), size + partly) == place;
    if (isAway && isOnPicture && !isAtButtons)
        return {seen, border, false, place};
    return {seen, isAtButtons && point.x < size.x - _sightSpacing.x ? seen : border, isAway, {}};
}

// At the right side the button that turns a preview stands above the one that places it.
float TokensView::RightSpacing(float height) const
{
    constexpr float placeEnd = 530, besideTurn = 350; // units, with half a marker and its arrow
    const auto views = ViewsSystem::Instance();
    if (!views->IsShow(ViewConfigID::RotateButton) && !views->IsShow(ViewConfigID::RotatePartButton))
        return _sightSpacing.x;
    return height > placeEnd ? besideTurn : _buttonsSize.x;
}

// The point is where the target is projected, from the middle; behind the camera it is mirrored.
Vector2 TokensView::BorderPlace(
    const Vector3& target, const Vector3& point, const Camera& camera, TokenSingle& single) const
{
    const Vector2 half = GetComponent<RectTransform>()->Size() / 2.0f;
    const Transform& eye = camera.GetTransform();
    const Vector3 way = target - eye.Position(), right = eye.Right();
    const float turn = glm::degrees(std::atan2(glm::dot(way, right), glm::dot(way, glm::cross(right, Math::Up))));
    const float view = glm::degrees(std::atan(std::tan(glm::radians(camera.fieldOfView / 2)) * half.x / half.y));
    const bool isAhead = point.z > 0, isToTheRight = single.IsToTheRight(turn);
    const bool isAside =
        isAhead ? point.x < _sightSpacing.x - half.x || point.x > half.x - _sightSpacing.x : std::abs(turn) > view;
    if (isAside) // the lower, the farther behind, so that several don't cover each other
    {
        const float share = std::clamp((std::abs(turn) - view) / (180 - view), 0.0f, 1.0f);
        const float height = half.y + std::lerp(_sideHeights.y, _sideHeights.x, share);
        if (isToTheRight)
            return {2 * half.x - RightSpacing(height), height};
        return {_sightSpacing.x, _noticesWidth > 0 ? std::min(height, _noticesLow - halfMarker) : height};
    }
    const float reach = half.x - _horisontalSpacing, height = half.y - _vertivalSpacing;
    const bool isAbove = glm::dot(way, eye.Up()) > 0;
    return half + Vector2(std::clamp(isAhead ? point.x : -point.x, -reach, reach), isAbove ? height : -height);
}

TokensView::Drawn TokensView::Judge(
    const Ref<TokenSingle>& single, const TokenData& token, const Models::TokensModel& model, const Camera& camera)
{
    constexpr float above = 106; // half a marker, and the distance below it
    const TokenConfigData& config = model.Config(token);
    const Vector3 eye = camera.GetTransform().Position(), target = model.Lead(token, eye);
    const Place place = ConvertPosition(target, config.isAbove ? above : 0, camera, *single);
    const float distance = glm::distance(eye, target);

    TokenSingle::Look look{
        .position = glm::mix(place.inSight, place.atBorder, single->GlideTo(place.isAtBorder)),
        .isArrow = place.isAtBorder || place.target,
        .center = GetComponent<RectTransform>()->Size() / 2.0f,
        .target = place.target,
        .isAside = token.IsAside(),
        .isQuiet = _cards.empty()};
    // A guard on the far side of a portal is nobody to be warned of.
    const bool isInRange =
        single->IsInRange(glm::distance(eye, token.position), config.minDistance, config.maxDistance);
    if (isInRange && look.IsLookedAt())
    {
        look.scale = 1;
        look.color = config.nearColor;
        look.text = WayFromPlayer(target);
    }
    else if (isInRange)
    {
        look.scale = config.ScaleAt(distance);
        look.color = config.ColorAt(distance);
    }
    if (look.isAside)
        look.color = model.AsideColor();
    KeepOffSign(*single, token, look);
    constexpr float ring = 110; // units, with half a marker and the distance below it
    if (look.Way() < ring && IsAiming())
        look.scale = 0;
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

// At the edge, markers of different kinds that lead the same way stand one below the other, the nearest at its place.
void TokensView::PartAtBorder(std::vector<Drawn>& drawn)
{
    const auto isAtBorder = [](const Drawn& one) { return one.look.isArrow && one.look.scale > 0; };
    for (Drawn& one : drawn)
        if (isAtBorder(one))
            one.aside = WayAside(one, drawn);
    for (Drawn& one : drawn)
        if (isAtBorder(one))
            one.look.position.y += one.single->GlideAside(one.aside);
}

// How far one at the edge has to stand above its place: the shortest way to where none of those before it stands.
float TokensView::WayAside(const Drawn& one, std::span<const Drawn> drawn)
{
    constexpr float half = 52;  // of a marker, with a gap
    constexpr float wayUp = 50; // by so much a way up has to be shorter than one down
    const Vector2 own = one.look.position;
    const auto isPlaced = [&](const Drawn& other)
    { return other.look.scale > 0 && (!other.look.isArrow || &other < &one); };
    const auto room = [&](const Drawn& other) { return half * (one.look.scale + other.look.scale); };
    const auto isInTheWay = [&](const Drawn& other, float height)
    {
        const Vector2 away = glm::abs(other.look.position + Vector2(0, other.aside) - Vector2(own.x, height));
        return isPlaced(other) && std::max(away.x, away.y) < room(other) - 0.5f;
    };
    float best = 0, shortest = std::numeric_limits<float>::max();
    const auto consider = [&](float height)
    {
        const float way = std::abs(height - own.y) + (height > own.y ? wayUp : 0);
        if (way >= shortest ||
            std::ranges::any_of(drawn, [&](const Drawn& other) { return isInTheWay(other, height); }))
            return;
        shortest = way;
        best = height - own.y;
    };
    consider(own.y);
    for (const Drawn& other : drawn)
        if (isPlaced(other))
            for (const float side : {-1.0f, 1.0f})
                consider(other.look.position.y + other.aside + side * room(other));
    return best;
}

void TokensView::UpdateTokens(const Models::TokensModel& model, const Camera& camera)
{
    MakeRoomForButtons();
    MakeRoomForNotices();
    FindSign();
    FindCards();
    std::vector<Drawn> drawn;
    for (const Ref<TokenSingle>& single : _activeTokens)
        if (const TokenData* const token = model.Find(single->Key()))
            drawn.push_back(Judge(single, *token, model, camera));
    LeaveOutCovered(drawn);
    PartAtBorder(drawn);

    for (const Drawn& one : drawn)
    {
        // One beside the story appears when it may tell what it leads to, or else the player wonders what it is.
        const bool mayTell = !one.look.isAside || one.look.isQuiet || one.look.IsLookedAt() ||
                             one.distance < model.Config(*one.token).nearDistance || one.single->HasWaited();
        TokenSingle::Look look = one.look;
        if (!one.single->Introduce(mayTell))
            look.scale = 0;
        one.single->SetTokenData(look);
    }
    if (Core::Model<Models::CinematicModel>()->CinematicStarted())
        return; // it hides the markers, and nobody reads their words
    for (const Drawn& one : drawn)
        one.single->NoteSeen(one.look);
    ShowWords(drawn, WhoMayTell(drawn, model));
}

// Only one marker beside the story says what it leads to: the one that is looked at, or else a new one until its words
// have been read, or else the one next to the middle of those that are near. If there is no room for its words, the
// next one's turn has come. Words that nobody asked for, as the marker is only new, wait until nothing else is to be
// read; but what has waited for long tells beside the others.
std::vector<const TokensView::Drawn*> TokensView::WhoMayTell(
    std::span<const Drawn> drawn, const Models::TokensModel& model)
{
    enum class Why
    {
        LookedAt,
        New,
        Near
    };
    constexpr float begun = 0.5f; // seconds
    std::vector<std::pair<std::tuple<Why, float, float>, const Drawn*>> ranked;
    for (const Drawn& one : drawn)
    {
        const bool isNear = one.distance < model.Config(*one.token).nearDistance;
        const bool isNews = one.single->IsNew() && (one.look.isQuiet || one.single->HasWaited());
        if (!one.look.isAside || one.look.scale == 0 || !(one.look.IsLookedAt() || isNews || isNear))
            continue;
        const Why why = one.look.IsLookedAt() ? Why::LookedAt : isNews ? Why::New : Why::Near;
        // What has begun to tell goes on, however the player turns.
        const bool hasBegun = why == Why::New && one.single->Told() > begun;
        ranked.push_back({{why, hasBegun ? -one.single->Told() : 0, one.look.Way()}, &one});
    }
    std::ranges::stable_sort(ranked, {}, [](const auto& one) { return one.first; });
    std::vector<const Drawn*> found;
    std::ranges::transform(ranked, std::back_inserter(found), [](const auto& one) { return one.second; });
    return found;
}

void TokensView::ShowWords(std::span<const Drawn> drawn, std::span<const Drawn* const> candidates)
{
    bool isTakenKnown = false; // it is only looked for if there are words
    const auto tell = [&](const Drawn& one, const std::string& words)
    {
        if (one.look.scale == 0 || words.empty() || IsNews(words))
        {
            one.single->SetWords("");
            return false;
        }
        if (!std::exchange(isTakenKnown, true))
            FindTaken(drawn);
        return Tell(one, words);
    };
    std::vector<const Drawn*> telling;
    std::vector<std::string> told;
    for (const Drawn* const next : candidates)
    {
        const std::string words = next->token->sideTask->Words();
        const bool isTurn = told.empty() || (next->single->IsNew() && next->single->HasWaited());
        if (!isTurn || Contains(told, words) || !(tell(*next, words) || IsNews(words)))
            continue;
        telling.push_back(next);
        told.push_back(words);
    }
    for (const Drawn& one : drawn)
    {
        if (!Contains(telling, &one))
            tell(one, one.token->words);
        if (one.look.isAside && Contains(told, one.token->sideTask->Words())) // two of a kind needn't say the same
            one.single->NoteTold();
    }
}

// Whether the line of news says the same at the moment.
bool TokensView::IsNews(const std::string& words)
{
    const auto line = Core::Model<Models::QuestNotificationsModel>();
    return line->IsShown() && line->IsNews() && line->Message() == words;
}

void TokensView::FindTaken(std::span<const Drawn> drawn)
{
    _taken.clear();
    FindShownPlaces(*this, _taken);
    for (Rect& place : _taken)
        place = InLayer(place);
    _markers.clear();
    for (const Drawn& one : drawn)
        if (one.look.scale > 0)
            _markers.push_back(PlaceOf(one.look));
    _taken.insert(_taken.end(), _markers.begin(), _markers.end());
}

// Everything else on the screen stands where it is, and the words find room above or below their marker, or beside it,
// towards the middle: in a column of markers, others stand above and below. They are hidden if there is none.
bool TokensView::Tell(const Drawn& one, std::string_view words)
{
    constexpr float above = 62, below = -92, row = 60; // the distance stands below the marker, too
    constexpr float gap = 4, edge = 12;
    constexpr int beside = 2;       // the number of this room; before it come those right above and below
    constexpr float atEdge = 0.15f; // there the words reach into the picture
    const Vector2 place = one.look.position, layer = GetComponent<RectTransform>()->Size();
    const Vector2 size = one.single->SizeOfWords(words);
    const float scale = one.look.scale, width = size.x * scale;
    const float left = place.x - width * std::lerp(atEdge, 1 - atEdge, place.x / layer.x);
    const auto roomAt = [&](int number)
    {
        if (number == beside)
        {
            const float away = halfMarker * scale + 2 * gap;
            const float way = place.x < layer.x / 2 ? away : -away - width;
            return Rect{place.x + way, place.y - size.y * scale / 2, width, size.y * scale};
        }
        const int other = number > beside ? number - 1 : number;
        const float away = row * static_cast<float>(other / 2);
        const float height = other % 2 == 0 ? above + away : below - size.y - away;
        const float farthest = std::max(edge, layer.x - edge - width);
        return Rect{std::clamp(left, edge, farthest), place.y + height * scale, width, size.y * scale};
    };
    const auto isAmong = [](const std::vector<Rect>& places, const Rect& one)
    { return std::ranges::any_of(places, [&](const Rect& other) { return other.Overlaps(one); }); };
    // Words behind another marker would seem to be that one's.
    const auto isBehindOther = [&](const Rect& room)
    {
        const float reach = (halfMarker + gap) * scale;
        const float begin = room.y > place.y ? place.y + reach : room.Max().y;
        const float end = room.y > place.y ? room.y : place.y - reach;
        return end > begin && isAmong(_markers, {place.x - gap, begin, 2 * gap, end - begin});
    };
    const auto isFree = [&](int number)
    {
        const Rect room = roomAt(number);
        return room.y > edge && room.Max().y < layer.y - edge &&
               !isAmong(_taken, {room.x - gap, room.y - gap, room.width + 2 * gap, room.height + 2 * gap}) &&
               (number == beside || !isBehindOther(room));
    };
    constexpr int rooms = 11;
    int number = one.single->RoomOfWords();
    if (number > beside || !isFree(number)) // far away only as long as they must
        for (number = 0; number < rooms && !isFree(number);)
            ++number;
    if (number == rooms)
    {
        one.single->SetWords("");
        return false;
    }
    const Rect room = roomAt(number);
    _taken.push_back(room);
    one.single->SetWords(words, number, (room.Min() - place) / scale);
    return true;
}
} // namespace Game::Views

/*
 * Draws one marker from the Look it is handed and remembers what must last from frame to frame:
 * offsets that glide, the side to turn to, and how long the player has seen or read it. Init
 * clears that state, so it must run before a marker serves another key. NoteSeen and NoteTold move
 * the timers from which IsNew and HasWaited answer. Glides run on unscaled time, the reading
 * timers on scaled time.
 */
#include "world/markers/TokenSingle.h"

#include "engine/math/Math.h"
#include "engine/time/Time.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

namespace Game::Views
{
REGISTER_TYPE(TokenSingle)

namespace
{
constexpr float asideSpeed = 900; // units a second
}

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
    // Without a value, the first glide starts at its goal and not where the last marker stood.
    _borderShare.reset();
    _borderPlace.reset();
    _isToTheRight.reset();
    _isInRange = _isIntroduced = false;
    _sight = Sight::Hidden;
    _told = _silence = _waited = 0;
    _reminders = 0;
    _height = _aside = 0;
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
    const Vector2 way = look.target ? *look.target - look.position : look.position - look.center;
    // The angle counts from straight up, against the clock: a way of (0, 1) gives 0, (-1, 0) gives
    // 90 and (1, 0) gives -90.
    _arrow->GetTransform().SetLocalEulerAngles({0, 0, glm::degrees(std::atan2(-way.x, way.y))});
    _arrowImage->SetColor(look.color);
}

void TokenSingle::NoteSeen(const Look& look)
{
    constexpr float forgotten = 20, missed = 40; // seconds
    constexpr int mostReminders = 2;             // at the edge, while the player does something else
    const Sight before = std::exchange(
        _sight, look.scale == 0  ? Sight::Hidden
                : look.IsAhead() ? Sight::Ahead
                                 : Sight::Aside);
    // Grows while the marker is hidden too, so that one that comes back after a long absence
    // counts as forgotten.
    _silence += Time::DeltaTime();
    if (_sight == Sight::Hidden)
        return;
    // The wait gets longer: the first reminder comes after 40 seconds of silence, the second after
    // 80, then none.
    const bool isReminder = _reminders < mostReminders && _silence > missed * static_cast<float>(1 + _reminders);
    if (IsNew())
        _waited += Time::DeltaTime();
    else if (isReminder || (_sight > before && _silence > forgotten))
    {
        // With _told at zero IsNew holds again, and the wait for HasWaited starts afresh.
        _told = _waited = 0;
        _reminders += isReminder ? 1 : 0;
    }
}

void TokenSingle::NoteTold()
{
    _told += Time::DeltaTime();
    _silence = 0;
}

bool TokenSingle::IsNew() const
{
    constexpr float familiar = 6; // seconds; the next new one waits for it
    return _told < familiar;
}

// Once true it stays so while the words are read: _waited goes back to zero only in Init or when
// NoteSeen makes the marker new again.
bool TokenSingle::HasWaited() const
{
    constexpr float patience = 12; // seconds
    return _waited > patience;
}

float TokenSingle::GlideTo(bool isAtBorder)
{
    constexpr float speed = 5; // a second
    const float wanted = isAtBorder ? 1.0f : 0.0f;
    _borderShare = Math::MoveTowards(_borderShare.value_or(wanted), wanted, speed * Time::UnscaledDeltaTime());
    return *_borderShare;
}

Vector2 TokenSingle::GlideAlongBorder(const Vector2& place)
{
    constexpr float speed = 3000, farthest = 700; // units a second, units
    const Vector2 way = place - _borderPlace.value_or(place);
    const float distance = glm::length(way), step = speed * Time::UnscaledDeltaTime();
    // Jumps if the way is longer than 700 units, else goes on by one step: at 60 frames a second
    // that is 50 units, so 200 units take four frames. The test against the step also keeps a
    // distance of zero out of the division.
    _borderPlace = distance > farthest || distance <= step ? place : *_borderPlace + way * (step / distance);
    return *_borderPlace;
}

bool TokenSingle::IsToTheRight(float turn)
{
    constexpr float sure = 170;
    // Beyond 170 degrees to either side the last answer stands: after 175, a turn of -175 still
    // means right, and only -160 changes it to left.
    if (!_isToTheRight || std::abs(turn) < sure)
        _isToTheRight = turn > 0;
    return *_isToTheRight;
}

bool TokenSingle::IsInRange(float distance, float nearest, float farthest)
{
    constexpr float turn = 10; // metres that the camera moves, at most
    // Once shown, the range is 10 metres wider at both ends. With 20 and 100, it appears between
    // those and goes only at 10 or less, or at 110 or more.
    const float slack = _isInRange ? turn : 0;
    return _isInRange = distance > nearest - slack && distance < farthest + slack;
}

float TokenSingle::GlideUp(float height)
{
    return _height = Math::MoveTowards(_height, height, asideSpeed * Time::UnscaledDeltaTime());
}

float TokenSingle::GlideAside(float height)
{
    return _aside = Math::MoveTowards(_aside, height, asideSpeed * Time::UnscaledDeltaTime());
}

void TokenSingle::SetIsAside(bool isAside)
{
    // SetTokenData comes here with each look; without this return the order of the markers would
    // be changed every time.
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

Vector2 TokenSingle::SizeOfWords(std::string_view words) const
{
    constexpr float margins = 44;
    // Measuring overwrites the label's text and doesn't put it back, so SetWords must follow with
    // the words that are to be seen.
    _wordsText->SetText(words);
    return {_wordsText->TextSize().x + margins, _words->GetComponent<RectTransform>()->Size().y};
}

void TokenSingle::SetWords(std::string_view words, int room, Vector2 corner)
{
    _roomOfWords = room;
    _wordsText->SetText(words);
    _words->GetComponent<RectTransform>()->SetAnchoredPosition(corner);
    // Text, room and corner are already up to date here. Only a change between hidden and shown
    // touches the order of the markers.
    if (_words->IsActiveSelf() == !words.empty())
        return;
    _words->SetActive(!words.empty());
    PutInFront(!words.empty() || _plate->IsActiveSelf()); // no other marker may cover them
}
} // namespace Game::Views

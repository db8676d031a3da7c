#pragma once

#include "engine/scene/GameObject.h"

class Image;
class Label;
class RectTransform;

namespace Game::Views
{
// A marker on the screen: an icon, perhaps with an arrow or a text.
class TokenSingle : public Component
{
public:
    struct Look
    {
        Vector2 position{0, 0}; // from the lower left of its layer
        float scale = 0;
        Color color{1, 1, 1, 1};
        std::string text;
        bool isArrow = false;
        Vector2 center{0, 0};          // the arrow points away from it, unless its place is on the picture
        std::optional<Vector2> target; // that place
        bool isAside = false;          // leads to something beside the story
        bool isQuiet = true;           // nothing else is to be read now

        float Way() const { return glm::distance(position, center); }
        bool IsLookedAt() const { return Way() < 32; } // it shows its distance then
        // A place far away lies above the middle when the player looks where he walks.
        bool IsAhead() const { return !isArrow && std::abs(position.x - center.x) < 300; }
    };

    void Init(const std::string& key, const std::string& sprite);
    void SetTokenData(const Look& look);
    // Draws it from now on at the edge, or at its place. It glides from the one to the other; returns the share of the
    // edge, 0 to 1.
    float GlideTo(bool isAtBorder);
    // Where it is at the edge while it glides along it. It doesn't cross the picture.
    Vector2 GlideAlongBorder(const Vector2& place);
    // Whether the player should turn right to see its place, which lies so many degrees to the right of his view. It
    // doesn't waver while the place is right behind him.
    bool IsToTheRight(float turn);
    // Whether it is shown at this distance. It doesn't vanish when the player only turns, which moves the camera.
    bool IsInRange(float distance, float nearest, float farthest);
    // Whether the player is to be told what it leads to: he hasn't had time to read it yet, or may have missed or
    // forgotten it when it comes back into sight, and twice while it stays there.
    bool IsNew() const;
    bool HasWaited() const; // for so long that its words come whatever else is to be read
    // Whether it has its place on the screen, which it has from the first time on.
    bool Introduce(bool isTime) { return _isIntroduced |= isTime; }
    void NoteSeen(const Look& look);     // called in each frame of play
    void NoteTold();                     // called in each frame in which he is told
    float Told() const { return _told; } // seconds
    // How far it stands above its place now, while it glides out of the way of a sign or a message.
    float GlideUp(float height);
    // The same for another marker's way, at the edge.
    float GlideAside(float height);
    // What it is about; empty hides the words. `corner`: their lower left one, from the marker's middle. `room`: which
    // of the places for them that is, so that they stay there as long as it is free.
    void SetWords(std::string_view words, int room = 0, Vector2 corner = {0, 0});
    int RoomOfWords() const { return _roomOfWords; }
    Vector2 SizeOfWords(std::string_view words) const;
    const std::string& Key() const { return _key; }
    void Describe(Fields& fields) override;

private:
    enum class Sight
    {
        Hidden,
        Aside,
        Ahead
    };
    void SetIsAside(bool isAside);
    void PutInFront(bool isInFront); // of all others, or behind them

    std::string _key;
    std::optional<float> _borderShare; // these are none before it is drawn
    std::optional<Vector2> _borderPlace;
    std::optional<bool> _isToTheRight;
    bool _isInRange = false, _isIntroduced = false;
    Sight _sight = Sight::Hidden;
    float _told = 0, _silence = 0, _waited = 0; // seconds
    int _reminders = 0;
    float _height = 0, _aside = 0;
    int _roomOfWords = 0;
    Ref<Label> _text;
    Ref<Image> _image;
    Ref<Image> _arrowImage;
    Ref<RectTransform> _arrow;
    Ref<GameObject> _plate, _sidePlate; // one of them is shown
    Ref<GameObject> _words;
    Ref<Label> _wordsText;
};
} // namespace Game::Views

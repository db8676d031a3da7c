#pragma once

#include "engine/math/Shapes.h"
#include "ui/views/ViewBase.h"

class Camera;
class Image;
class Label;
class RectTransform;

namespace Game
{
struct TokenData;
namespace Models
{
class TokensModel;
}
} // namespace Game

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
        Vector2 center{0, 0}; // the arrow points away from it
        bool isAside = false; // leads to something beside the story

        float Way() const { return glm::distance(position, center); }
        bool IsLookedAt() const { return Way() < 32; } // it shows its distance then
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
    // How far it stands above its place now, while it glides out of the way of a sign or a message.
    float GlideUp(float height);
    // The same for another marker's way, at the edge.
    float GlideAside(float height);
    // What it is about, above or below it; empty hides the words. `pivot`: the share of them that stands left of it.
    void SetWords(std::string_view words, bool areBelow = false, float pivot = 0.5f);
    bool HasWords() const { return _words->IsActiveSelf(); }
    const std::string& Key() const { return _key; }
    void Describe(Fields& fields) override;

private:
    void SetIsAside(bool isAside);
    void PutInFront(bool isInFront); // of all others, or behind them

    std::string _key;
    std::optional<float> _borderShare; // these are none before it is drawn
    std::optional<Vector2> _borderPlace;
    std::optional<bool> _isToTheRight;
    float _height = 0, _aside = 0;
    Ref<Label> _text;
    Ref<Image> _image;
    Ref<Image> _arrowImage;
    Ref<RectTransform> _arrow;
    Ref<GameObject> _plate, _sidePlate; // one of them is shown
    Ref<GameObject> _words;
    Ref<Label> _wordsText;
};

// The layer of all markers. Each one stands at its place if that is in sight. The others stand at the edge, at the side
// to which the player turns to see it, and point there with an arrow. Of equal markers that would cover each other,
// only the nearest is drawn, and none stands under the sign of what can be used, or in the middle while the player
// aims. It draws a fixed number of markers and leaves out the rest.
class TokensView : public ViewBase
{
public:
    void AddToken(const std::string& key, const std::string& sprite);
    void DeleteToken(const std::string& key);
    void DeleteAll();
    // Called once a frame, after everything has moved.
    void UpdateTokens(const Models::TokensModel& model, const Camera& camera);
    Event<> onHideLast;

    void Awake() override;
    void Describe(Fields& fields) override;

private:
    struct Place
    {
        Vector2 inSight; // where it belongs, as far as the layer reaches
        Vector2 atBorder;
        bool isAtBorder;
    };
    struct Drawn
    {
        Ref<TokenSingle> single;
        const TokenData* token;
        float distance; // metres
        TokenSingle::Look look;
        float aside = 0; // how far it has to stand above its place, because of others at the edge
    };
    void MakeRoomForButtons();
    void MakeRoomForNotices();
    Place ConvertPosition(const Vector3& target, float lift, const Camera& camera, TokenSingle& single) const;
    Vector2 BorderPlace(const Vector3& target, const Vector3& point, const Camera& camera, TokenSingle& single) const;
    float LeftEdge() const; // of the part in which markers stand
    Rect InLayer(const Rect& pixels) const;
    void FindSign();
    void FindCards();
    void KeepOffSign(TokenSingle& single, const TokenData& token, TokenSingle::Look& look) const;
    Drawn Judge(
        const Ref<TokenSingle>& single, const TokenData& token, const Models::TokensModel& model, const Camera& camera);
    static void LeaveOutCovered(std::vector<Drawn>& drawn);
    static void PartAtBorder(std::vector<Drawn>& drawn);
    void TellAbout(const Drawn* told); // none hides the words
    void TellOwnWords(const Drawn& one, std::span<const Drawn> drawn) const;

    int _cahceCount = 10;
    float _vertivalSpacing = 50;  // to the edges of the layer
    float _horisontalSpacing = 0; // from the sides to what stands above or below the picture
    Vector2 _sideHeights{0, 0};   // the lowest and highest place at the sides, above the middle
    Vector2 _buttonsSize{0, 0};   // of the lower right corner, while there are buttons to build or aim
    Vector2 _sightSpacing{0, 0};  // to the edges of the part in which markers stand at their places
    float _buttonsWidth = 0;      // now
    float _noticesWidth = 0;      // of warnings and news on the left, now
    std::optional<Rect> _sign;    // of what the player can use now, in the layer
    std::optional<Rect> _cards;   // around the messages that are shown, in the layer
    std::string _usable;          // the key of that thing's marker, if it has one
    Ref<TokenSingle> _template;
    std::vector<Ref<TokenSingle>> _cachedTokens;
    std::vector<Ref<TokenSingle>> _activeTokens;
    Ref<TokenSingle> _told; // the marker that shows its words, or none
};
} // namespace Game::Views

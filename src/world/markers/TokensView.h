#pragma once

#include "engine/math/Shapes.h"
#include "ui/views/ViewBase.h"
#include "world/markers/TokenSingle.h"

class Camera;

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
        std::optional<Vector2> target; // on the picture, but too far from the marker to be seen as its place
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
    float LeftEdgeAt(float height) const;   // of the part in which markers stand: notices cover only some heights
    float RightSpacing(float height) const; // of markers at the right side
    Rect InLayer(const Rect& pixels) const;
    void FindSign();
    void FindCards();
    void KeepOffSign(TokenSingle& single, const TokenData& token, TokenSingle::Look& look) const;
    Drawn Judge(
        const Ref<TokenSingle>& single, const TokenData& token, const Models::TokensModel& model, const Camera& camera);
    static void LeaveOutCovered(std::vector<Drawn>& drawn);
    static void PartAtBorder(std::vector<Drawn>& drawn);
    static float WayAside(const Drawn& one, std::span<const Drawn> drawn);
    // The first is the one that should most.
    static std::vector<const Drawn*> WhoMayTell(std::span<const Drawn> drawn, const Models::TokensModel& model);
    void ShowWords(std::span<const Drawn> drawn, std::span<const Drawn* const> candidates);
    static bool IsNews(const std::string& words);
    void FindTaken(std::span<const Drawn> drawn);
    bool Tell(const Drawn& one, std::string_view words); // false if there is no room

    int _cahceCount = 10;
    float _vertivalSpacing = 50;  // to the edges of the layer
    float _horisontalSpacing = 0; // from the sides to what stands above or below the picture
    Vector2 _sideHeights{0, 0};   // the lowest and highest place at the sides, above the middle
    Vector2 _buttonsSize{0, 0};   // of the lower right corner, while there are buttons to build or aim
    Vector2 _sightSpacing{0, 0};  // to the edges of the part in which markers stand at their places
    float _buttonsWidth = 0;      // now
    float _noticesWidth = 0;      // of warnings and news on the left, now
    float _noticesLow = 0;        // their lower end
    std::optional<Rect> _sign;    // of what the player can use now, in the layer
    std::vector<Rect> _cards;     // the messages that are shown, in the layer
    std::vector<Rect> _taken;     // by all that is shown, in the layer
    std::vector<Rect> _markers;   // the places of all markers, which are taken, too
    std::string _usable;          // the key of that thing's marker, if it has one
    Ref<TokenSingle> _template;
    std::vector<Ref<TokenSingle>> _cachedTokens;
    std::vector<Ref<TokenSingle>> _activeTokens;
};
} // namespace Game::Views

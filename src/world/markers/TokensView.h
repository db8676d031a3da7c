#pragma once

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
    // What it is about, above or below it; empty hides the words.
    void SetWords(std::string_view words, bool areBelow = false);
    const std::string& Key() const { return _key; }
    void Describe(Fields& fields) override;

private:
    void SetIsAside(bool isAside);
    void PutInFront(bool isInFront); // of all others, or behind them

    std::string _key;
    std::optional<float> _borderShare; // none before it is drawn
    Ref<Label> _text;
    Ref<Image> _image;
    Ref<Image> _arrowImage;
    Ref<RectTransform> _arrow;
    Ref<GameObject> _plate, _sidePlate; // one of them is shown
    Ref<GameObject> _words;
    Ref<Label> _wordsText;
};

// The layer of all markers. Each one stands at its place if that is in sight. The others stay on the edge of an ellipse
// and point there with an arrow. Of equal markers that would cover each other, only the nearest is drawn. It draws a
// fixed number of markers and leaves out the rest.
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
    };
    void MakeRoomForButtons();
    Place ConvertPosition(const Vector3& screenPoint, float lift) const;
    Drawn Judge(
        const Ref<TokenSingle>& single, const TokenData& token, const Models::TokensModel& model, const Camera& camera);
    static void LeaveOutCovered(std::vector<Drawn>& drawn);
    void TellAbout(const Drawn* told); // none hides the words

    int _cahceCount = 10;
    float _vertivalSpacing = 50; // to the edges of the layer
    float _horisontalSpacing = 150;
    float _leftSpacing = 0;      // where it is more, since warnings stand there
    float _buttonsSpacing = 0;   // on the right, while there are buttons to build or aim
    Vector2 _sightSpacing{0, 0}; // to the edges of the part in which markers stand at their places
    float _rightSpacing = 0;     // now
    Ref<TokenSingle> _template;
    std::vector<Ref<TokenSingle>> _cachedTokens;
    std::vector<Ref<TokenSingle>> _activeTokens;
    Ref<TokenSingle> _told; // the marker that shows its words, or none
};
} // namespace Game::Views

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
        float distance = 0; // metres to its place
        bool isArrow = false;
        Vector2 center{0, 0}; // the arrow points away from it
        bool isAside = false; // leads to something beside the story
    };

    void Init(const std::string& key, const std::string& sprite);
    void SetTokenData(const Look& look);
    void SetWords(std::string_view words); // what it is about; empty hides them
    const std::string& Key() const { return _key; }
    // Who has less is drawn in front: those with words before all, those beside the story behind all.
    float Depth() const;
    void Describe(Fields& fields) override;

private:
    std::string _key;
    float _distance = 0;
    Ref<Label> _text;
    Ref<Image> _image;
    Ref<Image> _arrowImage;
    Ref<RectTransform> _arrow;
    Ref<GameObject> _plate, _sidePlate; // one of them is shown
    Ref<GameObject> _words;
    Ref<Label> _wordsText;
};

// The layer of all markers. Markers whose place is out of sight stay on the edge of an ellipse and point there with an
// arrow. It draws a fixed number of markers and leaves out the rest.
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
        Vector2 position;
        bool isAtBorder;
    };
    void MakeRoomForButtons();
    Place ConvertPosition(const Vector3& screenPoint) const;
    void TellAbout(const Ref<TokenSingle>& single, const TokenData* token);
    void PutNearerInFront();

    int _cahceCount = 10;
    float _vertivalSpacing = 50; // to the edges of the layer
    float _horisontalSpacing = 150;
    float _leftSpacing = 0;    // where it is more, since warnings stand there
    float _buttonsSpacing = 0; // on the right, while there are buttons to build or aim
    float _rightSpacing = 0;   // now
    Ref<TokenSingle> _template;
    std::vector<Ref<TokenSingle>> _cachedTokens;
    std::vector<Ref<TokenSingle>> _activeTokens; // in the order in which they are drawn
    Ref<TokenSingle> _told;                      // the marker that shows its words, or none
};
} // namespace Game::Views

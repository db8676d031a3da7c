#pragma once

#include "engine/scene/GameObject.h"

class Camera;
class SpriteRenderer;
class TextRenderer;

namespace Game::Models
{
class TokensModel;
}

namespace Game::Views
{
// A marker that stands in the world itself, but always has the same size on the screen. When its place is out of sight,
// it stays at the edge of the view and points there. TokenController::GetToken provides these markers.
class TokensViewWorld : public Component
{
public:
    void Show(const std::string& key, const Ref<Camera>& playerCam, const Ref<Models::TokensModel>& model);
    void Hide();
    const std::string& Key() const { return _key; }
    Vector3 TokenPosition() const { return _tokenShowPosition->Position(); } // where it is shown

    void LateUpdate() override;
    void Describe(Fields& fields) override;

private:
    struct Look
    {
        float scale = 0;
        Color color{1, 1, 1, 1};
        std::string text;
    };
    void Place();
    Look Judge() const;
    void Apply(const Look& look);

    std::string _key;
    Ref<Camera> _playerCam;
    Ref<Models::TokensModel> _model;
    Ref<TextRenderer> _text;
    Ref<SpriteRenderer> _image;
    Ref<Transform> _tokenShowPosition;
    Ref<Transform> _arrow;
};
} // namespace Game::Views

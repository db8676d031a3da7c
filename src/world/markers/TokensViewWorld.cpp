/*
 * Keeps one marker standing in the world where the player's camera can see it. Show ties it to a
 * key, a camera and a model, and from then on each LateUpdate runs three steps: Place moves the
 * shown part, Judge picks its size, colour and text, and Apply draws them. The order matters,
 * because Judge and Apply both read TokenPosition, which Place has just set.
 */
#include "world/markers/TokensViewWorld.h"

#include "core/Order.h"
#include "engine/camera/Camera.h"
#include "engine/input/Screen.h"
#include "engine/math/Math.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/text/Format.h"
#include "world/markers/TokensModel.h"

namespace Game::Views
{
REGISTER_TYPE(TokensViewWorld, Order::GameUpdate)

void TokensViewWorld::Show(const std::string& key, const Ref<Camera>& playerCam, const Ref<Models::TokensModel>& model)
{
    _key = key;
    _playerCam = playerCam;
    _model = model;
    // The key must already be in the model, since the result of Find is used without a test.
    const TokenData& token = *_model->Find(key);
    GetGameObject().SetName("Token_" + key);
    _text->SetText("");
    _image->SetSprite(_model->Config(token).sprite);
    GetTransform().SetPosition(token.position);
    GetGameObject().SetActive(true);
}

void TokensViewWorld::Hide()
{
    GetGameObject().SetActive(false);
}

void TokensViewWorld::LateUpdate()
{
    // When the token has left the model, the marker stays as it last was until someone calls Hide.
    if (!_model || !_playerCam || !_model->Find(_key))
        return;
    Place();
    Apply(Judge());
}

void TokensViewWorld::Place()
{
    const Transform& eye = _playerCam->GetTransform();
    const Vector3 way = GetTransform().Position() - eye.Position();
    // Half the field of view less 2 degrees: a view of 60 gives 28, so a place 28 degrees or more
    // off the view direction is held at the edge.
    const float borderAngle = _playerCam->fieldOfView / 2 - 2;
    const bool isOutside = Math::Angle(eye.Forward(), way) >= borderAngle;
    _arrow->GetGameObject().SetActive(isOutside);
    if (!isOutside)
    {
        _tokenShowPosition->SetPosition(GetTransform().Position());
        return;
    }
    // The turn towards the place stops at borderAngle, but the offset keeps the full length of the
    // way. So the distance that Judge measures to the shown position is still the distance to the
    // real place.
    const Quaternion turned = Math::RotateTowards(eye.Rotation(), Math::LookRotation(way), borderAngle);
    const Vector3 offset = turned * Vector3(0, 0, glm::length(way));
    _tokenShowPosition->SetPosition(eye.Position() + offset);
    const Vector3 side = Math::ProjectOnPlane(offset, eye.Forward());
    const float angle = Math::Angle(side, eye.Up());
    // The angle has no sign, so the right side is counted from 360: a place straight to the right
    // has 90 and becomes 270, one straight to the left stays 90.
    _arrow->SetLocalEulerAngles({0, 0, glm::dot(side, eye.Right()) > 0 ? 360 - angle : angle});
}

TokensViewWorld::Look TokensViewWorld::Judge() const
{
    const TokenConfigData& config = _model->Config(*_model->Find(_key));
    const Vector3 onScreen = _playerCam->WorldToScreen(TokenPosition());
    const float distance = Math::Distance(_playerCam->GetTransform().Position(), TokenPosition());
    // An empty look has scale 0, so a marker that is too far away shrinks to nothing.
    if (onScreen.z < 0 || distance >= std::min(_playerCam->farClip, config.maxDistance))
        return {};
    if (glm::distance(Vector2(onScreen), Screen::Current().Size() / 2.0f) < _model->PixelsInMeter())
        return {1, config.nearColor, Text::Format("{0:f0}m", distance)};
    return {config.ScaleAt(distance), config.ColorAt(distance), ""};
}

void TokensViewWorld::Apply(const Look& look)
{
    const Vector3 onScreen = _playerCam->WorldToScreen(TokenPosition());
    _tokenShowPosition->GetGameObject().SetActive(onScreen.z >= 0);
    if (onScreen.z < 0)
        return;
    _image->SetColor(look.color);
    _text->SetColor(look.color);
    _text->SetText(look.text);
    _tokenShowPosition->SetRotation(Math::LookRotation(_playerCam->GetTransform().Forward()));
    // How many pixels one unit along the marker's up covers at its depth. The rotation has to be
    // set before this. With 50 pixels here, a PixelsInMeter of 100 and a look scale of 1, the
    // local scale becomes 2.
    const float pixels = _playerCam->WorldToScreen(TokenPosition() + _tokenShowPosition->Up()).y - onScreen.y;
    _tokenShowPosition->SetLocalScale(Vector3(look.scale * _model->PixelsInMeter() / pixels));
}

void TokensViewWorld::Describe(Fields& fields)
{
    fields("_text", _text);
    fields("_image", _image);
    fields("tokenShowPosition", _tokenShowPosition);
    fields("arrow", _arrow);
}
} // namespace Game::Views

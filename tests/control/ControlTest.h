#pragma once

#include "control/input/PlayerInput.h"
#include "control/player/PlayerEventHandler.h"
#include "core/CoreScene.h"
#include "engine/camera/Camera.h"
#include "engine/physics/Collider.h"

// The player on a wide floor, ready to be played with keys, mouse and fingers.
class ControlTest : public CoreScene
{
protected:
    explicit ControlTest(float floorSize = 1000)
    {
        AddObjects(R"([
            {"name": "Floor", "position": [0, -0.5, 0], "BoxCollider": {}},
            {"name": "Mapper", "SceneInjectionMapper": {}}
        ])")
            .front()
            ->GetComponent<BoxCollider>()
            ->SetSize({floorSize, 1, floorSize});
        player = Find<Sundrift::PlayerEventHandler>();
        player->SetPosition({0, 0.05f, 0});
        input = PlayerInput::Instance();
        application.Run(0.5);
        PutToolsAway();
    }
    Vector3 Place() const { return player->GetTransform().Position(); }
    // The place in the middle of the view that is so many metres ahead of the player.
    Vector3 InView(float distance) const
    {
        const Transform& eye = Camera::Main()->GetTransform();
        const Vector3 way = Place() + Vector3(0, 1, 0) - eye.Position();
        return eye.Position() + eye.Forward() * (glm::dot(way, eye.Forward()) + distance) +
               eye.Right() * glm::dot(way, eye.Right());
    }
    // The position counts from the lower left corner, as everywhere in the game.
    void Touch(WindowEvent::Kind kind, Vector2 position, std::int64_t finger = 1)
    {
        Push({.kind = kind, .finger = finger, .position = {position.x, Screen::Current().Size().y - position.y}});
    }

    Ref<Sundrift::PlayerEventHandler> player;
    Ref<PlayerInput> input;
};

#pragma once

#include "engine/scene/Component.h"

class Collider;
class MeshRenderer;

namespace Game::Puzzles
{
// Walls into which nobody looks from outside until their door is open, and out of which nobody takes anything. Where
// they hide the player they vanish as a whole, and later open like others.
class ClosedRoom : public Component
{
public:
    void SetOpen(bool isOpen);

    void Awake() override;
    void LateUpdate() override;
    void Describe(Fields& fields) override;

private:
    bool HidesPlayer() const;

    std::vector<Ref<MeshRenderer>> _others; // that belong to it, and aren't below it
    std::vector<Ref<MeshRenderer>> _walls;
    std::vector<Ref<Collider>> _things; // inside; hands reach further than the walls are thick
    bool _isOpen = false;
    float _vanished = 0; // 0..1
};
} // namespace Game::Puzzles

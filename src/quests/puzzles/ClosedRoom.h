#pragma once

#include "engine/scene/Component.h"

class MeshRenderer;

namespace Game::Puzzles
{
// Walls into which nobody looks from outside until their door is open. Where they hide the player they vanish as a
// whole, and later open like others.
class ClosedRoom : public Component
{
public:
    void SetOpen(bool isOpen);

    void Awake() override;
    void LateUpdate() override;
    void Describe(Fields& fields) override { fields("others", _others); }

private:
    bool HidesPlayer() const;

    std::vector<Ref<MeshRenderer>> _others; // that belong to it, and aren't below it
    std::vector<Ref<MeshRenderer>> _walls;
    bool _isOpen = false;
    float _vanished = 0; // 0..1
};
} // namespace Game::Puzzles

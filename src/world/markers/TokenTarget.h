#pragma once

#include "engine/scene/Component.h"

class Transform;

namespace Game
{
// Marks a place on the player's screen while it is enabled. Each time it gets a marker of its own.
class TokenTarget : public Component
{
public:
    int TokenConfigId = 0; // of TokensModel
    bool Repaint = false;  // it moves
    void Show();
    void Hide();

    void OnEnable() override;
    void OnDisable() override;
    void Describe(Fields& fields) override;

private:
    Vector3 Position() const;
    void OnPlayerRevival();
    Routine Follow();

    bool itself = true;
    Ref<Transform> target; // that is marked, unless it is itself
    std::string tockenID;
    int corutineID = 0;
};
} // namespace Game

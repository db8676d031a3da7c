#pragma once

#include "engine/scene/Component.h"

class Transform;

namespace Game
{
// Marks a place on the player's screen while it is enabled. Each time it is enabled it gets a new marker.
class TokenTarget : public Component
{
public:
    int TokenConfigId = 0; // of TokensModel
    bool Repaint = false;  // the target moves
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
    Ref<Transform> target; // the marked place, unless _itself_ is set
    std::string tockenID;
    int corutineID = 0;
};
} // namespace Game

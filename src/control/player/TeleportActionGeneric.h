#pragma once

#include "core/ActionBase.h"
#include "engine/math/Vectors.h"

namespace DebugActions
{
// Puts the player somewhere else. It isn't only for debugging:
//     TeleportActionGeneric("Home", {556, 26, 183}).DoAction();
class TeleportActionGeneric : public ActionsCollections::ActionBase
{
public:
    // The rotation in degrees.
    TeleportActionGeneric(std::string name, const Vector3& position, const Vector3& rotation = {})
        : _operationName(std::move(name)),
          _position(position),
          _rotation(rotation)
    {
    }

    void DoAction() override;
    std::string OperationName() const override { return _operationName; }

private:
    std::string _operationName;
    Vector3 _position;
    Vector3 _rotation;
};
} // namespace DebugActions

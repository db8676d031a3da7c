#pragma once

#include "engine/scene/Component.h"

namespace Sundrift::Building
{
class BuildingPiece;
class Socket;

// A place below a piece that must find something to stand on.
struct StabilityPoint
{
    Vector3 m_Position; // in the piece's space
    Vector3 m_Direction{0, -1, 0};
    float m_Distance = 0.2f;
    bool IsStable(const BuildingPiece& piece, int mask) const;
};

// Pieces that were joined at their sockets, and belong together. Pieces that the player puts down from the hot bar
// stand alone, so nothing on the island calls this.
class BuildingHolder : public Component
{
public:
    const std::vector<Ref<BuildingPiece>>& Pieces() const { return _pieces; }
    void AddPiece(const Ref<BuildingPiece>& piece, const Ref<Socket>& socket); // the first one has no socket
    void RemovePiece(const Ref<BuildingPiece>& piece, const Ref<Socket>& socket);

private:
    std::vector<Ref<BuildingPiece>> _pieces;
};
} // namespace Sundrift::Building

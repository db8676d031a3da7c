#include "engine/scene/GameObject.h"

namespace Game
{
// The parts of a figure that show its equipment. Nothing switches them yet.
class CharacterEquipment : public Component
{
public:
    struct Piece
    {
        std::string itemName;
        Ref<GameObject> visual;
        void Describe(Fields& fields)
        {
            fields("itemName", itemName);
            fields("visual", visual);
        }
    };

    void Describe(Fields& fields) override
    {
        fields("_pieces", _pieces);
        fields("_underwear", _underwear);
    }

private:
    std::vector<Piece> _pieces;
    Ref<GameObject> _underwear;
};
REGISTER_TYPE(CharacterEquipment)
} // namespace Game

#include "core/Order.h"
#include "persistence/InitableModel.h"

namespace Game::Models
{
// A random picture for the player. The game doesn't use it. A reset of the game keeps it.
class RandomPlayerAvatarModel : public Core::Storage::InitableModel
{
public:
    class Data : public Core::Storage::DataBase, public Core::Storage::IImmortal
    {
    public:
        int Index = 0;
        void Describe(Fields& fields) override
        {
            DataBase::Describe(fields);
            fields("Index", Index);
        }
    };

    void Describe(Fields& fields) override
    {
        fields("_data", _data);
        fields("_sprites", _sprites);
    }

private:
    std::shared_ptr<Core::Storage::DataBase> DataBase() const override { return _data; }

    std::shared_ptr<Data> _data = Share<Data>();
    std::vector<std::string> _sprites;
};
REGISTER_TYPE(RandomPlayerAvatarModel, Order::Model)
REGISTER_TYPE_AS("RandomPlayerAvatarModel.Data", RandomPlayerAvatarModel::Data)
} // namespace Game::Models

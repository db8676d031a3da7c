#include "engine/object/Object.h"

#include "engine/object/Injected.h"

namespace
{
std::vector<std::unique_ptr<Object>>& Buried()
{
    static auto& objects = *new std::vector<std::unique_ptr<Object>>; // what is left at the end goes with the program
    return objects;
}

std::int32_t lastId = 0;
} // namespace

Object::~Object()
{
    if (!_life)
        return;
    _life->alive = false;
    if (--_life->refs == 0)
        delete _life;
}

void Object::Die()
{
    GetLife()->alive = false;
}

std::int32_t Object::InstanceId() const
{
    Life* const life = GetLife();
    return life->id != 0 ? life->id : life->id = ++lastId;
}

void Bury(std::unique_ptr<Object> object)
{
    object->Die();
    Buried().push_back(std::move(object));
}

void FreeBuried()
{
    while (!Buried().empty()) // freeing an object may bury others
        std::exchange(Buried(), {}).clear();
}

void FreeLife(Life* life)
{
    delete life;
}

void ThrowEmptyReference(const char* signature)
{
    // "T* Ref<T>::operator->() const [with T = Game::Lantern]", or without "with"
    std::string_view type = signature;
    type.remove_prefix(type.find("T = ") + 4);
    type.remove_suffix(1);
    throw EmptyReference("empty reference to " + std::string(type));
}

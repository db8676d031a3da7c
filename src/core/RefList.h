#pragma once

#include "engine/object/Object.h"

#include <unordered_set>
#include <vector>

namespace Core
{
// Objects in the order in which they were added. Removing one takes the same time however many there are.
template <class T>
class RefList
{
public:
    void Add(const Ref<T>& object)
    {
        if (_gone.contains(object.Identity()))
            Tidy();
        _all.push_back(object);
        _known.insert(object.Identity());
    }
    // Returns false if the object isn't there.
    bool Remove(const Ref<T>& object)
    {
        if (_known.erase(object.Identity()) == 0)
            return false;
        _gone.insert(object.Identity());
        return true;
    }

    const std::vector<Ref<T>>& All() const
    {
        if (!_gone.empty())
            Tidy();
        return _all;
    }
    auto begin() const { return All().begin(); }
    auto end() const { return All().end(); }
    std::size_t size() const { return _known.size(); }
    bool empty() const { return _known.empty(); }
    const Ref<T>& front() const { return All().front(); }
    const Ref<T>& back() const { return All().back(); }
    const Ref<T>& operator[](std::size_t index) const { return All()[index]; }

private:
    void Tidy() const
    {
        std::erase_if(_all, [this](const Ref<T>& object) { return _gone.contains(object.Identity()); });
        _gone.clear();
    }

    mutable std::vector<Ref<T>> _all;
    std::unordered_set<Life*> _known;
    mutable std::unordered_set<Life*> _gone; // removed, but still in the list until it is read
};
} // namespace Core

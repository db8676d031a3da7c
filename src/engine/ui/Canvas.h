#pragma once

#include "engine/ui/RectTransform.h"

// The root of a tree of UI elements: it fills the screen, and scales its units to pixels. Canvases with a higher sort
// order are drawn on top; among equal ones, the later one in the hierarchy.
//
// A canvas inside another canvas has no effect on the size and place of its element. If it overrides sorting, its
// element is drawn by this canvas's sort order, outside all masks.
class Canvas : public Component
{
public:
    int SortOrder() const { return _sortOrder; }
    void SetSortOrder(int order);
    bool OverridesSorting() const { return _overridesSorting; }
    void SetOverridesSorting(bool overrides);
    // Whether pointers reach the elements of this canvas.
    bool IsRaycaster() const { return _isRaycaster; }
    void SetRaycaster(bool isRaycaster) { _isRaycaster = isRaycaster; }

    // The size of the screen that the layout was made for. On other screens the canvas is scaled to the same width
    // (match 0), height (match 1) or something between, but always shows at least nine tenths of both. (0, 0): a unit
    // is a pixel.
    void SetReferenceSize(Vector2 size, float match = 0.5f);
    Vector2 ReferenceSize() const { return _referenceSize; }
    float ScaleFactor() const; // pixels per unit
    // Whether it isn't inside another canvas.
    bool IsRoot() const;
    Ref<RectTransform> Rect() const { return GetComponent<RectTransform>(); }

    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnParentChanged(KeepWorld keep) override;
    void Describe(Fields& fields) override;

private:
    void Fit();

    int _sortOrder = 0;
    bool _overridesSorting = false;
    bool _isRaycaster = true;
    Vector2 _referenceSize{0, 0};
    float _match = 0.5f;
};

// Fades or disables all elements under it at once, or lets pointers through them.
class CanvasGroup : public Component
{
public:
    float Alpha() const { return _alpha; }
    void SetAlpha(float alpha) { _alpha = alpha; }
    bool IsInteractable() const { return _interactable; }
    void SetInteractable(bool interactable);
    bool BlocksRaycasts() const { return _blocksRaycasts; }
    void SetBlocksRaycasts(bool blocks) { _blocksRaycasts = blocks; }
    bool IgnoresParentGroups() const { return _ignoreParentGroups; }

    // Whether all groups above an object allow its controls to react.
    static bool IsInteractable(const GameObject& object);

    void OnEnable() override;
    void OnDisable() override;
    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

private:
    void TellControls();

    float _alpha = 1;
    bool _interactable = true;
    bool _blocksRaycasts = true;
    bool _ignoreParentGroups = false;
};

// Keeps its element inside the part of the screen that no notch or corner hides. Its parent must fill the screen.
class SafeAreaFitter : public Component
{
public:
    void OnEnable() override;
    void OnDisable() override;

private:
    void Fit();
};

/*
 * Checks where layout groups put their children and what the interface hands to the renderer. The
 * layout tests build a group with children of known wishes, let a frame or ForceUpdate arrange
 * them, and compare the rectangles. The drawing tests call Paint on a list and read its commands,
 * whose order, colour, clip and alpha show what would be seen. Layout places count from the
 * bottom, but painted areas count from the top.
 */
#include "UiFixture.h"

#include "engine/render/Fonts.h"
#include "engine/render/Picture.h"
#include "engine/ui/Layout.h"

class Layouts : public UiFixture
{
};

TEST_F(Layouts, AWindowGrowsWithItsTextsAndClosesGaps)
{
    VerticalLayoutGroup& column = Make<VerticalLayoutGroup>("column", {0, 0, 200, 10});
    column.SetPadding(10, 10, 5, 5);
    column.SetSpacing(4);
    // Without the fitter the column would keep its height of 10; with it the height follows the
    // content and the width of 200 stays.
    column.GetGameObject().AddComponent<ContentSizeFitter>();
    RectTransform& frame = *column.GetComponent<RectTransform>();
    Label& title = Make<Label>("title", {0, 0, 0, 0}, column);
    Label& words = Make<Label>("words", {0, 0, 0, 0}, column);
    title.SetFontSize(20);
    title.SetText("Title");
    words.SetFontSize(10);
    words.SetText("one\ntwo");
    application.RunFrame();
    // A line is as high as its font size: 5 + 20 + 4 + 2 * 10 + 5 = 54.
    EXPECT_EQ(frame.Size(), Vector2(200, 54));
    EXPECT_EQ(words.Rect().WorldRect().Max().y, title.Rect().WorldRect().y - 4);

    words.SetText("one\ntwo\nthree");
    // Arranges at once, without a frame; the third line adds 10.
    RectTransform::ForceUpdate();
    EXPECT_EQ(frame.Size().y, 64);
    // A hidden child takes its spacing with it: 64 - 20 - 4 = 40.
    title.GetGameObject().SetActive(false);
    application.RunFrame();
    EXPECT_EQ(frame.Size().y, 40);
}

TEST_F(Layouts, ARowSharesItsRoom)
{
    HorizontalLayoutGroup& row = Make<HorizontalLayoutGroup>("row", {0, 0, 300, 50});
    // Spare width goes only to children that ask for it with a flexible share, while all are
    // stretched to the row's height.
    row.SetExpand(false, true);
    const auto make = [&](float min, float preferred, float flexible) -> RectTransform&
    {
        LayoutElement& element = Make<LayoutElement>("part", {0, 0, 1, 1}, row);
        element.SetWanted(0, {min, preferred, flexible});
        return *element.GetComponent<RectTransform>();
    };
    RectTransform &fixed = make(50, 100, 0), &wide = make(0, 50, 3), &narrow = make(0, 50, 1);
    application.RunFrame();
    // The preferred widths take 200 of 300. The other 100 are shared 3 to 1, so wide gets 50 + 75
    // and narrow 50 + 25.
    EXPECT_EQ(fixed.WorldRect(), (Rect{0, 0, 100, 50}));
    EXPECT_EQ(wide.WorldRect(), (Rect{100, 0, 125, 50}));
    EXPECT_EQ(narrow.WorldRect(), (Rect{225, 0, 75, 50}));

    // The least widths add up to 50 and the preferred ones to 200, so at 125 each child stands
    // half way between its own two.
    row.GetComponent<RectTransform>()->SetSize({125, 50}); // half way between least and preferred
    application.RunFrame();
    EXPECT_EQ(fixed.Size().x, 75);
    EXPECT_EQ(wide.Size().x, 25);
}

TEST_F(Layouts, AGridFillsRowsFromTheTop)
{
    GridLayoutGroup& grid = Make<GridLayoutGroup>("grid", {0, 0, 230, 300});
    // Three cells and two gaps fill the width of 230 exactly, 3 * 70 + 2 * 10, so the fourth
    // starts a new row 60 lower.
    grid.SetCells({70, 50}, {10, 10});
    std::vector<Ref<RectTransform>> cells;
    for (int i = 0; i < 4; ++i)
        cells.emplace_back(Make<RectTransform>("cell", {0, 0, 1, 1}, grid));
    application.RunFrame();
    EXPECT_EQ(cells[2]->WorldRect(), (Rect{160, 250, 70, 50}));
    EXPECT_EQ(cells[3]->WorldRect(), (Rect{0, 190, 70, 50}));
}

TEST_F(Layouts, MarksColourATextAndDontShow)
{
    Label& label = Make<Label>("label", {0, 0, 400, 40});
    // Only known marks are taken out; a lone "<" and "<done>" stay as text. Each change of style
    // starts a new command, which gives "5 ", "red ", "fat" and the rest.
    label.SetText("5 <color=#ff0000>red <b>fat</b></color> 1 < 2 <done>");
    EXPECT_EQ(label.PlainText(), "5 red fat 1 < 2 <done>");
    Render::UiList list;
    Ui::Current().Paint(list);
    ASSERT_EQ(list.Commands().size(), 4u);
    EXPECT_EQ(list.Text(list.Commands()[2]), "fat");
    EXPECT_TRUE(list.Commands()[2].bold);
    EXPECT_EQ(list.Commands()[2].color, (Color{1, 0, 0, 1}));
    EXPECT_FALSE(list.Commands()[3].bold);
    EXPECT_EQ(list.Commands()[3].color, (Color{1, 1, 1, 1}));
}

TEST_F(Layouts, ATextShrinksUntilItFits)
{
    Label& label = Make<Label>("label", {0, 0, 100, 30});
    label.SetText("Reinforced foundation");
    // The size may shrink down to 8 but doesn't grow beyond the label's own, so the short "Hut" is
    // back at 24.
    label.SetBestFit(8);
    EXPECT_LE(label.TextSize().x, 100.01f);
    EXPECT_LE(label.TextSize().y, 30);
    EXPECT_GT(label.ShownFontSize(), 8);
    label.SetText("Hut");
    EXPECT_EQ(label.ShownFontSize(), 24);
}

TEST_F(Layouts, DrawingFollowsGroupsAndMasks)
{
    CanvasGroup& group = Make<CanvasGroup>("group", {0, 0, 100, 100});
    group.GetGameObject().AddComponent<Mask>();
    Make<Image>("inside", {50, 50, 100, 10}, group);
    // Lies wholly outside the mask, so it must not leave a command at all.
    Make<Image>("outside", {150, 0, 10, 10}, group);
    group.SetAlpha(0.5f);
    Render::UiList list;
    Ui::Current().Paint(list);
    ASSERT_EQ(list.Commands().size(), 1u);
    // The y is turned round in the screen of 500: 500 - 50 - 10 = 440. The area keeps its full
    // width of 100, and the clip does the cutting.
    EXPECT_EQ(list.Commands()[0].area, (Render::Rectangle{50, 440, 100, 10}));
    EXPECT_EQ(list.Commands()[0].clip, (Render::Rectangle{0, 400, 100, 100}));
    EXPECT_EQ(list.Commands()[0].alpha, 0.5f);
    // A group that can't be seen is left out, rather than painted with an alpha of 0.
    group.SetAlpha(0);
    list.Clear();
    Ui::Current().Paint(list);
    EXPECT_TRUE(list.Commands().empty());
}

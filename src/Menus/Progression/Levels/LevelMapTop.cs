using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Progression;

/// <summary>
/// Top bar of the level map, with a back button and the player's level and experience. Its colours match the archer's current zone.
/// </summary>
internal sealed class LevelMapTop(PaperWorld world, Label level, ProgressBarUiComponent experience) : UIScript
{
    public PaperWorld World => world;

    public static LevelMapTop Build(RectTransform page, PaperWorld world, Action leave)
    {
        var make = new PageMaker(world);
        var top = new SceneObject("Top", page).Rect.Stretch();
        var card = make.Paper.Card(top);
        card.Pivot = Vector2.One;
        card.Anchor(1, 1).AnchoredPosition = new(-Style.SideMargin, -Style.TopMargin);
        card.SizeDelta = new(520, Style.MinTouchSize);

        make.Paper.Icon(card, Icon.Star).Rect.Place(18, 4, 60, 60);
        var level = make.Paper.Text(card, "", 40);
        level.Rect.Place(90, 4, 60, 60);
        var bar = make.Paper.Bar(card);
        bar.Rect.Parent!.Object.Rect.Place(152, 16, 344, 40);

        make.TopBar(top, "lbl_levels", leave);
        return top.Object.Add(new LevelMapTop(world, level, bar.Object.Add<ProgressBarUiComponent>()));
    }

    public void Show(int reached, int experienceNow, int experienceNeeded)
    {
        level.Text = NumberFormatHelper.Format(reached);
        experience.SetProgress(Math.Min(experienceNow, experienceNeeded), experienceNeeded);
    }
}

using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Progression;

/// <summary>What an arena's card says in numbers. Each explains itself when it is pressed.</summary>
internal static class ArenaFacts
{
    private const float NameSize = 20, PrizeSize = 40, FactSize = 26, SmallSize = 23, NameHeight = 28;

    /// <summary>Price, prize and strength have names; what else is won stands small below them.</summary>
    /// <returns>What it brings for the season, and the names.</returns>
    public static (CanvasGroup Season, IReadOnlyList<Label> Names) Build(PageMaker make, RectTransform card, ArenaRewardSettings arena)
    {
        var named = AddRow(card, 460, 80);
        bool isFree = arena.CoinsEntry == 0;
        var entry = AddFact(make, named, "lbl_entry", isFree ? "free" : "entry", share: 3, TooltipDirection.Right);
        if (!isFree) AddNumber(make, entry, Icon.Coin, arena.CoinsEntry, FactSize);
        else make.Text(entry, "lbl_free", FactSize, align: SKTextAlign.Center).Rect.Stretch(top: NameHeight);
        AddNumber(make, AddFact(make, named, "lbl_prize", "prize", share: 4, TooltipDirection.Left), Icon.Coin, arena.CoinsReward, PrizeSize);
        if (arena.RecommendedStrength > 0) AddNumber(make, AddFact(make, named, "lbl_strength", "strength", share: 4, TooltipDirection.Left), Icon.Strength, arena.RecommendedStrength, FactSize);

        var small = AddRow(card, 542, 40);
        if (arena.GemsReward > 0) AddNumber(make, AddPlace(small, 84, "prize", TooltipDirection.Right), Icon.Gem, arena.GemsReward, SmallSize);
        if (arena.ExpWinReward > 0) AddNumber(make, AddPlace(small, 84, "experience", TooltipDirection.Left), Icon.Star, arena.ExpWinReward, SmallSize);
        var season = AddPlace(small, 84, "season", TooltipDirection.Left);
        AddNumber(make, season, Icon.Token, arena.BpExpReward, SmallSize);
        return (season.Object.Add<CanvasGroup>(), [.. named.Children.Select(static fact => fact.Object.GetInChildren<Label>(inactiveToo: true)!)]);
    }

    private static RectTransform AddRow(RectTransform card, float y, float height)
    {
        var row = new SceneObject("Facts", card).Rect.Place(12, y, UIArenaInfoPanel.Width - 24, height);
        row.Object.Add(new HorizontalLayout { Stretches = true, Alignment = new(0.5f) });
        return row;
    }

    private static RectTransform AddFact(PageMaker make, RectTransform row, string nameKey, string tooltip, float share, TooltipDirection direction)
    {
        var place = AddPlace(row, 0, tooltip, direction);
        place.Object.Get<LayoutElement>()!.Flexible = share;
        var name = make.Sentence(place, nameKey, NameSize, SKTextAlign.Center);
        name.Wraps = false;
        (name.Rect.AnchorMin, name.Rect.AnchorMax, name.Rect.Pivot, name.Rect.SizeDelta) = (new(0, 1), new(1, 1), new(0.5f, 1), new(0, NameHeight));
        return place;
    }

    /// <param name="direction">The tooltip lies beside, for above is the arena's name and below the button.</param>
    private static RectTransform AddPlace(RectTransform row, float width, string tooltip, TooltipDirection direction)
    {
        var place = new SceneObject(tooltip, row);
        place.Add(new LayoutElement { PreferredWidth = width });
        place.Add<HitArea>();
        var spot = place.Add(new UITooltipSpot { Content = TooltipContents.Key($"lbl_tooltip_arena_{tooltip}"), Direction = direction });
        spot.OpenOn(place.Add(new Button { IsNavigable = false }));
        return place.Rect;
    }

    /// <summary>In the room that a name leaves.</summary>
    private static void AddNumber(PageMaker make, RectTransform place, Icon icon, int number, float size)
    {
        var line = make.Paper.Tagged(place, icon, NumberFormatHelper.Format(number), size, flat: icon == Icon.Strength).Rect.Parent!.Object.Rect;
        line.Anchor(0.5f, 0.5f).AnchoredPosition = new(0, place.Object.Get<LayoutElement>()!.Flexible > 0 ? -NameHeight / 2 : 0);
    }
}

using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Progression;

/// <summary>Creates the stats on an arena card, such as the entry fee and the prize. Clicking a stat opens its tooltip.</summary>
internal static class ArenaFacts
{
    private const float NameSize = 20, PrizeSize = 40, FactSize = 26, SmallSize = 23, NameHeight = 28;

    /// <summary>
    /// Adds the stats to an arena card. The entry fee, the prize and the recommended strength have captions. The other rewards are shown
    /// below them in a smaller size.
    /// </summary>
    /// <returns>A canvas group for hiding or fading the battle pass reward, and the caption labels.</returns>
    public static (CanvasGroup Season, IReadOnlyList<Label> Names) Build(PageMaker make, RectTransform card, ArenaRewardSettings arena)
    {
        var captionedRow = AddRow(card, 460, 80);
        bool isFree = arena.CoinsEntry == 0;
        var entry = AddFact(make, captionedRow, "lbl_entry", isFree ? "free" : "entry", share: 3, TooltipDirection.Right);
        if (!isFree) AddNumber(make, entry, Icon.Coin, arena.CoinsEntry, FactSize);
        else make.Text(entry, "lbl_free", FactSize, align: SKTextAlign.Center).Rect.Stretch(top: NameHeight);
        AddNumber(make, AddFact(make, captionedRow, "lbl_prize", "prize", share: 4, TooltipDirection.Left), Icon.Coin, arena.CoinsReward, PrizeSize);
        if (arena.RecommendedStrength > 0)
        {
            var strength = AddFact(make, captionedRow, "lbl_strength", "strength", share: 4, TooltipDirection.Left);
            AddNumber(make, strength, Icon.Strength, arena.RecommendedStrength, FactSize);
        }

        var smallRow = AddRow(card, 542, 40);
        if (arena.GemsReward > 0)
            AddNumber(make, AddCell(smallRow, 84, "prize", TooltipDirection.Right), Icon.Gem, arena.GemsReward, SmallSize);
        if (arena.ExpWinReward > 0)
            AddNumber(make, AddCell(smallRow, 84, "experience", TooltipDirection.Left), Icon.Star, arena.ExpWinReward, SmallSize);
        var season = AddCell(smallRow, 84, "season", TooltipDirection.Left);
        AddNumber(make, season, Icon.Token, arena.BpExpReward, SmallSize);
        // Every victory brings one gift. Only its contents depend on the arena.
        AddNumber(make, AddCell(smallRow, 84, "gift", TooltipDirection.Left), Icon.Present, 1, SmallSize);

        return (season.Object.Add<CanvasGroup>(), [.. captionedRow.Children.Select(static fact => fact.Object.GetInChildren<Label>(includeInactive: true)!)]);
    }

    private static RectTransform AddRow(RectTransform card, float y, float height)
    {
        var row = new SceneObject("Facts", card).Rect.Place(12, y, UIArenaInfoPanel.Width - 24, height);
        row.Object.Add(new HorizontalLayout { Stretches = true, Alignment = new(0.5f) });
        return row;
    }

    /// <summary>Adds a cell with a caption at the top. The cells share the row's width in proportion to <paramref name="share"/>.</summary>
    private static RectTransform AddFact(PageMaker make, RectTransform row, string nameKey, string tooltip, float share, TooltipDirection direction)
    {
        var cell = AddCell(row, 0, tooltip, direction);
        cell.Object.Get<LayoutElement>()!.FlexWeight = share;
        var name = make.MultilineText(cell, nameKey, NameSize, SKTextAlign.Center);
        name.Wraps = false;
        name.Rect.AnchorMin = new(0, 1);
        name.Rect.AnchorMax = new(1, 1);
        name.Rect.Pivot = new(0.5f, 1);
        name.Rect.SizeDelta = new(0, NameHeight);
        return cell;
    }

    /// <summary>Adds a cell with a tooltip. Tooltips open to the side, because the arena's name is above and the button is below.</summary>
    private static RectTransform AddCell(RectTransform row, float width, string tooltip, TooltipDirection direction)
    {
        var cell = new SceneObject(tooltip, row);
        cell.Add(new LayoutElement { PreferredWidth = width });
        cell.Add<HitArea>();
        var spot = cell.Add(new UITooltipSpot { Content = TooltipContents.Key($"lbl_tooltip_arena_{tooltip}"), Direction = direction });
        spot.OpenOn(cell.Add(new Button { IsNavigable = false }));
        return cell.Rect;
    }

    /// <summary>
    /// Adds an icon and a number to the centre of a cell. If the cell has a caption, they are centred in the space below the caption.
    /// </summary>
    private static void AddNumber(PageMaker make, RectTransform cell, Icon icon, int number, float size)
    {
        var line = make.Paper.IconLabel(cell, icon, NumberFormatHelper.Format(number), size, flat: icon == Icon.Strength).Rect.Parent!.Object.Rect;
        line.Anchor(0.5f, 0.5f).AnchoredPosition = new(0, cell.Object.Get<LayoutElement>()!.FlexWeight > 0 ? -NameHeight / 2 : 0);
    }
}

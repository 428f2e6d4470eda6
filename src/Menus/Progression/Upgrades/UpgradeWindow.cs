using System.Collections;
using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Profile;
using Kelthorn.Rewards;
using Kelthorn.Shop;
using Kelthorn.Texts;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Progression;

/// <summary>
/// Shows an item's stats, what its next level improves and costs, and the button that buys it. A purchase takes effect immediately. The
/// stats are then updated one by one.
/// </summary>
internal sealed class UpgradeWindow : UIScript
{
    public const float Width = 634, Top = 136;

    private const float Height = 900, Inset = 32, Inside = Width - 2 * Inset;
    private const float ButtonHeight = 96, ButtonTop = Height - Inset - ButtonHeight, MaterialTop = ButtonTop - 158;
    private const float FirstRow = 144, RowGap = 12, HighestRow = 400, StrengthWidth = 170;

    /// <summary>Pause between the animations of two stats, in seconds. Also the minimum time between two purchases.</summary>
    private const float Step = 0.6f;

    private const int MaxRows = 3;

    private readonly Parts parts;
    private Upgrade shown = new(UpgradeItemType.Bow);
    private double boughtAt = double.NegativeInfinity;

    private UpgradeWindow(Parts parts)
    {
        this.parts = parts;
        parts.Button.Clicked += OnUpgradeClick;
        parts.WhyNot.Clicked += OnUpgradeClick;
    }

    /// <summary>Raised when the player has upgraded the selected item.</summary>
    public event Action? Upgraded;

    public Button UpgradeButton => parts.Button;

    /// <summary>The button that keys and game pads select first, or null if the item can't be upgraded.</summary>
    public Button? First
    {
        get
        {
            if (!parts.Button.Object.ActiveSelf) return null;
            return parts.WhyNot.Object.ActiveSelf ? parts.WhyNot : parts.Button;
        }
    }

    private int Rarity => (int)shown.Rarity;

    /// <summary>Creates the window at the right edge of the page.</summary>
    public static UpgradeWindow Build(PageMaker make, RectTransform page)
    {
        UpgradeWindow? window = null;
        var card = make.Paper.Paint(
            page, "Window", () => window!.Rarity,
            static (p, s, rarity) => CardParts.Card(p, Shape.Box(0, 0, s.X, s.Y, 28), Look.Rarity.Colors[rarity], 8), "upgrade window", overhang: 30);
        card.IsTarget = true;
        card.Rect.Pivot = new(1, 1);
        card.Rect.Anchor(1, 1).AnchoredPosition = new(-Style.Side, -Top);
        card.Rect.SizeDelta = new(Width, Height);

        var name = AddText(40, make.World.Ink);
        name.Rect.Place(Inset, 24, Inside - StrengthWidth, 60);
        var level = AddText(28, make.World.Tone(5.6f));
        level.Rect.Place(Inset, 82, Inside, 40);

        var strength = make.Paper.Tagged(card.Rect, Icon.Strength, "", 40);
        var strengthLine = strength.Rect.Parent!.Object.Rect;
        strengthLine.Pivot = new(1, 0.5f);
        strengthLine.Anchor(1, 1).AnchoredPosition = new(-Inset, -54);

        StatsUpgradePanel[] rows = [.. Enumerable.Range(0, MaxRows).Select(_ => StatsUpgradePanel.Build(make, card.Rect))];

        var material = ResourcePricePanel.Build(make, card.Rect, Inside);
        material.Object.Rect.Place(Inset, MaterialTop, Inside, ButtonTop - MaterialTop - Inset);
        var spot = material.Object.Add(new UITooltipSpot { Content = TooltipContents.Key("lbl_tooltip_notenough_material") });

        var button = make.Button(card.Rect, "lbl_upgrade", gold: true, size: 40);
        button.Rect.Place(Inset, ButtonTop, Inside, ButtonHeight);
        var price = make.Paper.AddPrice(button, Icon.Coin, 0);

        var info = make.Paper.Text(card.Rect, "", 28, make.World.Tone(6), align: SkiaSharp.SKTextAlign.Center);
        info.Rect.Place(Inset, MaterialTop, Inside, Height - Inset - MaterialTop);
        info.HasEvenLines = true;

        return window = card.Object.Add(new UpgradeWindow(new(
            Name: name,
            Level: level,
            Strength: strength,
            Rows: rows,
            Material: material,
            MaterialTooltip: spot,
            Button: button,
            WhyNot: PaperControls.AddReason(button),
            Price: price,
            Info: info)));

        Label AddText(float size, SkiaSharp.SKColor color)
        {
            var label = make.Paper.Text(card.Rect, "", size, color);
            label.Wraps = false;
            return label;
        }
    }

    /// <summary>Sets the item to show.</summary>
    /// <param name="item">The item to show.</param>
    /// <param name="arrow">Arrow type to show if the item is an arrow. Otherwise ignored.</param>
    public void Init(UpgradeItemType item, ArrowheadType arrow)
    {
        shown = new(item, item == UpgradeItemType.Arrows ? arrow : ArrowheadType.None);
        if (Object.IsActive) Refresh();
    }

    protected override void OnEnabled()
    {
        ProfileManager.ResourcesOrLevelsChanged += ShowCosts;
        Refresh();
    }

    protected override void OnDisabled() => ProfileManager.ResourcesOrLevelsChanged -= ShowCosts;

    private void Refresh()
    {
        StopAllRoutines();
        parts.Name.Text = Localization.Get(shown.Item == UpgradeItemType.Arrows ? $"arrow_{shown.Arrow}" : $"lbl_{shown.Item}");
        ShowCosts();
        ShowStats(shown.Level);
    }

    /// <summary>Updates everything except the stats, which still show the previous level while a purchase is being animated.</summary>
    private void ShowCosts()
    {
        bool isLocked = shown.Level == 0;
        bool hasNextLevel = shown.Next is not null;
        int strength = shown.StrengthGain;
        parts.Level.Text = isLocked ? "" : $"{Localization.Get("lbl_Level")} {NumberFormatHelper.Format(shown.Level)}";
        parts.Strength.Text = $"+{NumberFormatHelper.Format(strength)}";
        parts.Strength.Rect.Parent!.Object.SetActive(strength > 0);

        parts.Material.Object.SetActive(hasNextLevel);
        parts.Button.Object.SetActive(hasNextLevel);
        parts.Info.Object.SetActive(!hasNextLevel);
        if (isLocked) parts.Info.Text = $"{Localization.Get($"{shown.Arrow}_descr")}\n\n{LevelUnlocks.DescribeWayTo(shown.Arrow)}";
        else parts.Info.Text = Localization.Get("lbl_levelmaxreached");
        if (shown.Next is not { } next) return;

        parts.Material.Init(shown.Material, next.CorrespondingResourceCost);
        parts.Price.Text = NumberFormatHelper.Format(next.CoinsCost);

        bool hasFocus = parts.Button.IsSelected || parts.WhyNot.IsSelected;
        parts.Button.Interactable = shown.HasMaterial;
        parts.WhyNot.Object.SetActive(!shown.HasMaterial);
        if (hasFocus) First!.Select();
        PaperControls.SetGold(parts.Button, shown.IsAffordable);
    }

    /// <summary>Shows the stats at a level, compared with the next level.</summary>
    private void ShowStats(int level)
    {
        var stats = shown.Stats;
        int nextLevel = level == 0 ? 1 : Math.Min(level + 1, shown.MaxLevel);
        float height = MathF.Min(HighestRow, (MaterialTop - 30 - FirstRow) / stats.Count - RowGap);
        for (int i = 0; i < parts.Rows.Count; i++)
        {
            parts.Rows[i].Object.SetActive(i < stats.Count);
            if (i >= stats.Count) continue;

            var type = stats[i].Type;
            parts.Rows[i].Init(stats[i], shown.GetStat(type, level), shown.GetStat(type, nextLevel));
            parts.Rows[i].Arrange(Inset, FirstRow + i * (height + RowGap), Inside, height);
        }
    }

    private void OnUpgradeClick()
    {
        if (Time.UnscaledNow < boughtAt + Step) return;     // a double click buys only one level

        int previousLevel = shown.Level;
        if (shown.TryBuy())
        {
            boughtAt = Time.UnscaledNow;
            Refresh();
            ShowStats(previousLevel);
            Upgraded.Raise();
            StartRoutine(PlayUpgradeSequence());
        }
        else if (shown.HasMaterial)
        {
            int missingCoins = shown.Next!.CoinsCost - ProfileManager.GetResource(ResourceType.Coins);
            NotEnoughResPopup.Show(ResourceType.Coins, missingCoins);
        }
        else
        {
            parts.Material.PlayNotEnough();
            UITooltipManager.I.ShowTooltip(parts.MaterialTooltip.Id);
        }
    }

    private IEnumerator PlayUpgradeSequence()
    {
        SoundManager.PlaySound("UpgradeItem");
        yield return Wait.Seconds(Step);
        foreach (var row in parts.Rows.Where(static row => row.Object.ActiveSelf && row.HasGainArrow))
        {
            row.PlayUpgrade();
            yield return Wait.Seconds(Step);
        }
        Refresh();
    }

    private sealed record Parts(
        Label Name, Label Level, Label Strength, IReadOnlyList<StatsUpgradePanel> Rows, ResourcePricePanel Material,
        UITooltipSpot MaterialTooltip, Button Button, Button WhyNot, Label Price, Label Info);
}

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
/// Window with an item's stats, the price of its next level, and the upgrade button. A purchase takes effect immediately, but the displayed
/// stats are updated one by one.
/// </summary>
internal sealed class UpgradeWindow : UIScript
{
    public const float Width = 634, Top = 136;

    private const float Height = 900, Inset = 32, Inside = Width - 2 * Inset;
    private const float ButtonHeight = 96, ButtonTop = Height - Inset - ButtonHeight, MaterialTop = ButtonTop - 158;
    private const float RowsTop = 144, RowGap = 12, MaxRowHeight = 400, StrengthWidth = 170;

    /// <summary>Delay between one stat's upgrade animation and the next, in seconds. Also the minimum time between two purchases.</summary>
    private const float StepSeconds = 0.6f;

    private const int MaxRows = 3;

    private readonly Parts parts;
    private Upgrade upgrade = new(UpgradeItemType.Bow);
    private double lastPurchaseTime = double.NegativeInfinity;

    private UpgradeWindow(Parts parts)
    {
        this.parts = parts;
        parts.Button.Clicked += OnUpgradeClick;
        parts.ExplanationButton.Clicked += OnUpgradeClick;
    }

    /// <summary>Raised when the player has bought the next level of the selected item.</summary>
    public event Action? Upgraded;

    public Button UpgradeButton => parts.Button;

    /// <summary>The button that receives the keyboard or gamepad focus first, or null if the item can't be upgraded.</summary>
    public Button? FocusButton
    {
        get
        {
            if (!parts.Button.Object.ActiveSelf) return null;
            return parts.ExplanationButton.Object.ActiveSelf ? parts.ExplanationButton : parts.Button;
        }
    }

    private int Rarity => (int)upgrade.Rarity;

    /// <summary>Creates the window at the right edge of the page.</summary>
    public static UpgradeWindow Build(PageMaker make, RectTransform page)
    {
        UpgradeWindow? window = null;
        var card = make.Paper.Paint(
            page, "Window", () => window!.Rarity,
            static (p, s, rarity) => CardParts.Card(p, Shape.Box(0, 0, s.X, s.Y, 28), Look.Rarity.Colors[rarity], 8), "upgrade window", overhang: 30);
        card.IsPointerTarget = true;
        card.Rect.Pivot = new(1, 1);
        card.Rect.Anchor(1, 1).AnchoredPosition = new(-Style.SideMargin, -Top);
        card.Rect.SizeDelta = new(Width, Height);

        var name = AddText(40, make.World.Ink);
        name.Rect.Place(Inset, 24, Inside - StrengthWidth, 60);
        var level = AddText(28, make.World.Tone(5.6f));
        level.Rect.Place(Inset, 82, Inside, 40);

        var strength = make.Paper.IconLabel(card.Rect, Icon.Strength, "", 40);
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
            ExplanationButton: PaperControls.AddExplanationButton(button),
            Price: price,
            Info: info)));

        Label AddText(float size, SkiaSharp.SKColor color)
        {
            var label = make.Paper.Text(card.Rect, "", size, color);
            label.Wraps = false;
            return label;
        }
    }

    /// <summary>Selects the item whose stats and price are shown.</summary>
    /// <param name="item">The item to show.</param>
    /// <param name="arrow">Arrow type to show if the item is an arrow. Otherwise ignored.</param>
    public void Init(UpgradeItemType item, ArrowheadType arrow)
    {
        upgrade = new(item, item == UpgradeItemType.Arrows ? arrow : ArrowheadType.None);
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
        parts.Name.Text = upgrade.Name;
        ShowCosts();
        ShowStats(upgrade.Level);
    }

    /// <summary>Updates everything except the stats, which still show the previous level while a purchase is being animated.</summary>
    private void ShowCosts()
    {
        bool isLocked = upgrade.Level == 0;
        bool hasNextLevel = upgrade.NextLevel is not null;
        int strength = upgrade.StrengthGain;
        parts.Level.Text = isLocked ? "" : $"{Localization.Get("lbl_Level")} {NumberFormatHelper.Format(upgrade.Level)}";
        parts.Strength.Text = $"+{NumberFormatHelper.Format(strength)}";
        parts.Strength.Rect.Parent!.Object.SetActive(strength > 0);

        parts.Material.Object.SetActive(hasNextLevel);
        parts.Button.Object.SetActive(hasNextLevel);
        parts.Info.Object.SetActive(!hasNextLevel);
        if (isLocked)
            parts.Info.Text = $"{Localization.Get($"{upgrade.Arrow}_descr")}\n\n{LevelUnlocks.DescribeUnlock(upgrade.Arrow)}";
        else parts.Info.Text = Localization.Get("lbl_levelmaxreached");
        if (upgrade.NextLevel is not { } next) return;

        parts.Material.Init(upgrade.Card, next.CorrespondingResourceCost);
        parts.Price.Text = NumberFormatHelper.Format(next.CoinsCost);

        bool hasFocus = parts.Button.IsSelected || parts.ExplanationButton.IsSelected;
        parts.Button.Interactable = upgrade.HasCards;
        parts.ExplanationButton.Object.SetActive(!upgrade.HasCards);
        if (hasFocus) FocusButton!.Select();
        PaperControls.SetGold(parts.Button, upgrade.IsAffordable);
    }

    /// <summary>Shows the item's stats at the given level, next to their values at the following level.</summary>
    private void ShowStats(int level)
    {
        var stats = upgrade.Stats;
        int nextLevel = level == 0 ? 1 : Math.Min(level + 1, upgrade.MaxLevel);
        float height = MathF.Min(MaxRowHeight, (MaterialTop - 30 - RowsTop) / stats.Count - RowGap);
        for (int i = 0; i < parts.Rows.Count; i++)
        {
            parts.Rows[i].Object.SetActive(i < stats.Count);
            if (i >= stats.Count) continue;

            var type = stats[i].Type;
            parts.Rows[i].Init(stats[i], upgrade.GetStat(type, level), upgrade.GetStat(type, nextLevel));
            parts.Rows[i].Arrange(Inset, RowsTop + i * (height + RowGap), Inside, height);
        }
    }

    private void OnUpgradeClick()
    {
        if (Time.InputNow < lastPurchaseTime + StepSeconds) return; // a double click buys only one level

        int previousLevel = upgrade.Level;
        if (upgrade.TryBuy())
        {
            lastPurchaseTime = Time.InputNow;
            Refresh();
            ShowStats(previousLevel);
            Upgraded.Raise();
            StartRoutine(PlayUpgradeSequence());
        }
        else if (upgrade.HasCards)
        {
            int missingCoins = upgrade.NextLevel!.CoinsCost - ProfileManager.GetResource(ResourceType.Coins);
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
        yield return Wait.Seconds(StepSeconds);
        foreach (var row in parts.Rows.Where(static row => row.Object.ActiveSelf && row.HasGainArrow))
        {
            row.PlayUpgrade();
            yield return Wait.Seconds(StepSeconds);
        }
        Refresh();
    }

    private sealed record Parts(
        Label Name, Label Level, Label Strength, IReadOnlyList<StatsUpgradePanel> Rows, ResourcePricePanel Material,
        UITooltipSpot MaterialTooltip, Button Button, Button ExplanationButton, Label Price, Label Info);
}

using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Shop;

/// <summary>Shop section, drawn as a market stall with a grid of cards. Its width depends on the number of cards.</summary>
internal sealed class ShopSectionGridUI : UIScript
{
    private const float NameTop = 12, NameHeight = 56, NameSide = 28;

    /// <summary>Card width in a section with only one column, in canvas units.</summary>
    private const float SingleColumnWidth = 420;

    /// <summary>The <see cref="ShopSection.Size"/> of sections with tall cards, which form a single row.</summary>
    private const int TallCardSize = 1;

    private readonly Parts parts;
    private readonly List<ShopLotUI> cards = [];
    private int columns;

    private ShopSectionGridUI(Stall stall, Parts parts) => (Stall, this.parts) = (stall, parts);

    /// <summary>Raised when the section has been restocked with new lots. Its width and visibility may have changed.</summary>
    public event Action? Changed;

    public Stall Stall { get; }

    /// <summary>Button to select first when the player starts using keys or a gamepad. Prefers lots that are still available.</summary>
    public Button? FirstButton => (cards.Find(static card => card.Lot is { IsActive: true }) ?? cards.FirstOrDefault())?.Button;

    private int Rows => Stall.Section.Size == TallCardSize ? 1 : 2;

    /// <summary>Card width, in canvas units. Cards in a single column are wider, to make room for the section's name and timer.</summary>
    private float LotWidth => Stall.Section.Size switch
    {
        _ when columns == 1 => SingleColumnWidth,
        0 => 244,
        TallCardSize => 292,
        _ => 360,
    };

    public static ShopSectionGridUI Build(PageMaker make, RectTransform parent, Stall stall)
    {
        var place = new SceneObject(stall.Section.SectionName, parent).Rect;
        make.Paper.Paint(place, "Wall", static (p, s) => StallParts.Wall(p, s.X, s.Y), "stall", overhang: 24).Rect.Stretch();
        var lots = new SceneObject("Lots", place).Rect.Stretch(StallParts.Padding, StallParts.Padding, StallParts.Padding, StallParts.HeaderHeight);

        var awning = make.Paper.Paint(place, "Awning", static (p, s) => StallParts.Awning(p, s.X), "awning", overhang: 24);
        (awning.Rect.AnchorMin, awning.Rect.AnchorMax) = (new(0, 1), new(1, 1));
        (awning.Rect.OffsetMin, awning.Rect.OffsetMax) = (new(0, -StallParts.HeaderHeight), default);

        var line = new SceneObject("Name", awning.Rect).Rect;
        (line.AnchorMin, line.AnchorMax) = (new(0, 1), new(1, 1));
        (line.OffsetMin, line.OffsetMax) = (new(NameSide, -NameTop - NameHeight), new(-NameSide, -NameTop));
        line.Object.Add(new HorizontalLayout { Spacing = 20, Alignment = new(0, 0.5f) });
        make.Text(line, stall.Section.SectionName, 40).Object.Add(new LayoutElement { FlexWeight = 1, CanShrink = true });

        var time = stall is TimedStall ? make.Paper.IconLabel(line, Icon.Clock, "") : null;
        return place.Object.Add(new ShopSectionGridUI(stall, new(make, lots, time)));
    }

    /// <summary>Updates the cards to show the section's current lots. Hides the section if there are none.</summary>
    public void SetLots()
    {
        var lots = Stall.GetLots();
        bool hasAny = Stall.HasAnyLots && lots.Count > 0;
        Object.SetActive(hasAny);
        if (!hasAny) return;

        int rows = lots.Count == 1 ? 1 : Rows;
        columns = (lots.Count + rows - 1) / rows;

        while (cards.Count < lots.Count) cards.Add(Templates.Build(AddCard));
        for (int i = 0; i < cards.Count; i++)
        {
            cards[i].Object.SetActive(i < lots.Count);
            if (i >= lots.Count) continue;
            PositionCard(cards[i].Object.Rect, i / rows, i % rows, rows);
            cards[i].Show(lots[i]);
        }

        Object.Rect.SetWidth(columns * (LotWidth + StallParts.Gap) - StallParts.Gap + 2 * StallParts.Padding);
    }

    protected override void OnCreated()
    {
        if (Stall is not TimedStall timed) return;
        Listen(() => timed.LotChanged += UpdateLot, () => timed.LotChanged -= UpdateLot);
        Listen(() => timed.SectionReset += OnReset, () => timed.SectionReset -= OnReset);
        Listen(() => timed.TimerTick += ShowTime, () => timed.TimerTick -= ShowTime);
        ShowTime(timed.TimeLeft);
    }

    private void OnReset()
    {
        SetLots();
        Changed.Raise();
    }

    private void UpdateLot(int index, ShopLot lot)
    {
        if (index < cards.Count) cards[index].Show(lot);
    }

    private void ShowTime(TimeSpan remaining) => parts.Time!.Text = UITimerCounter.Describe(remaining);

    private ShopLotUI AddCard() => ShopLotUI.Build(parts.Make, parts.Lots);

    /// <summary>Positions a card in the grid. The rows share the available height equally.</summary>
    private void PositionCard(RectTransform card, int column, int row, int rows)
    {
        float left = column * (LotWidth + StallParts.Gap);
        float gap = StallParts.Gap / rows;
        (card.AnchorMin, card.AnchorMax) = (new(0, 1 - (row + 1f) / rows), new(0, 1 - (float)row / rows));
        (card.OffsetMin, card.OffsetMax) = (new(left, (rows - 1 - row) * gap), new(left + LotWidth, -row * gap));
    }

    private sealed record Parts(PageMaker Make, RectTransform Lots, Label? Time);
}

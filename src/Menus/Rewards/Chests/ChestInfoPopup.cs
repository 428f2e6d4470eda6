using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Shop;
using Kelthorn.Texts;
using Kelthorn.Ui;
using Morvek.Common;
using SkiaSharp;
using Tamsel.UI;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Rewards;

/// <summary>
/// Popup with details about a chest: the number of cards, the guaranteed rarities, and the player's current chances of getting items and
/// dust of each rarity.
/// </summary>
public sealed class ChestInfoPopup : UIScript
{
    public const string PageName = "ChestInfoPopup";

    private const float Width = 1120, ContentWidth = Width - 80, Height = 500;
    private const float PictureWidth = 400, PictureHeight = 300;

    /// <summary>
    /// Layout of the table of drop chances, in canvas units: its left and top edges within the popup's contents, the distance from one row
    /// to the next, and the row height.
    /// </summary>
    private const float RowLeft = 460, RowTop = 64, RowStep = 138, RowHeight = 120;

    /// <summary>
    /// Column layout of the table of drop chances, in canvas units: the distances of the item and dust columns from the table's right edge,
    /// and the column width.
    /// </summary>
    private const float ItemColumnRight = 210, DustColumnRight = 20, ColumnWidth = 170;

    private static readonly RarityType[] rarities = [RarityType.Normal, RarityType.Rare, RarityType.Epic, RarityType.Legendary];

    private static ChestSettings? chest;

    private readonly Parts parts;

    private ChestInfoPopup(Parts parts) => this.parts = parts;

    public static void Build(UiController pages)
    {
        var make = new PageMaker(PaperWorld.Castle);
        var popup = make.Popup(pages, PageName, "lbl_chest_info", Width);
        popup.AddChangingStrip(make, static () => Rarity.Colors[ShownRarity]);

        var place = new SceneObject("Contents", popup.Card).Rect;
        place.Object.Add(new LayoutElement { PreferredHeight = Height });
        make.Paper.Paint(place, "Chest", static () => ShownRarity, static (p, s, rarity) =>
        {
            Halo.Draw(p, Box(0, 0, s.X, s.Y, 16), P(200, 160), 96, rarity);
            Chest.Draw(p, P(200, 236), 104, rarity);
        }, "chest info", overhang: 0).Rect.Place(0, 0, PictureWidth, PictureHeight);

        var cards = make.Text(place, "lbl_chest_cards");
        cards.Rect.Place(0, PictureHeight + 16, PictureWidth, 40);
        var guaranteedCards = ChestRarityCardsInfoUIPanel.Build(make, place);
        guaranteedCards.Object.Rect.Place(0, PictureHeight + 58, PictureWidth, 40);
        var text = make.MultilineText(place, "lbl_chest_text", 23);
        text.Style = text.Style with { VerticalAlign = VerticalAlign.Top };

        AddIcon(Icon.Hat, ItemColumnRight);
        AddIcon(Icon.Dust, DustColumnRight);
        ChanceRow[] chances = [.. rarities.Select(AddChanceRow)];

        var bar = new SceneObject("Bar", popup.Card).Rect;
        bar.Object.Add(new LayoutElement { PreferredHeight = MilestoneUIProgressBar.Height });
        var progress = MilestoneUIProgressBar.BuildLabel(make, bar);
        progress.Style = progress.Style with { Align = SKTextAlign.Left };
        progress.Rect.Place(MilestoneUIProgressBar.Width + 24, 0, 200, MilestoneUIProgressBar.Height);
        var milestones = MilestoneUIProgressBar.Build(make, bar, progress);
        milestones.Object.Rect.Place(0, 0, MilestoneUIProgressBar.Width, MilestoneUIProgressBar.Height);

        popup.Object.Add(new ChestInfoPopup(new(popup, cards, guaranteedCards, text, chances, bar.Object, milestones)));

        void AddIcon(Icon icon, float right)
        {
            var sign = make.Paper.Icon(place, icon);
            sign.Rect.Place(ContentWidth - right - (ColumnWidth + 48) / 2, 0, 48, 48);
        }

        ChanceRow AddChanceRow(RarityType rarity)
        {
            int rank = (int)rarity;
            var strip = make.Paper.Paint(place, $"{rarity}", (p, s) =>
            {
                p.Fill(Rarity.Worlds[rank].Tone(1.2f), Box(0, 0, s.X, s.Y, 16));
                CardParts.Dots(p, 31, 34, 7, rank);
            }, ("chances", rank), overhang: 0).Rect;
            strip.Place(RowLeft, RowTop + Math.Max(0, rank - 1) * RowStep, ContentWidth - RowLeft, RowHeight);
            make.Text(strip, $"lbl_{rarity}").Rect.Place(24, 54, 180, 44);
            return new(rarity, strip.Object, AddNumber(40, ItemColumnRight, heavy: true), AddNumber(28, DustColumnRight, heavy: false));

            Label AddNumber(float size, float right, bool heavy)
            {
                var number = make.Paper.Text(strip, "", size, heavy: heavy, align: SKTextAlign.Center);
                number.Wraps = false;
                number.Rect.Place(ContentWidth - RowLeft - right - ColumnWidth, 0, ColumnWidth, RowHeight);
                return number;
            }
        }
    }

    public static void Open(ChestSettings chest)
    {
        ChestInfoPopup.chest = chest;
        UiController.Open(PageName);
    }

    /// <summary>Formats a chance as a percentage. Rounding never turns a possible outcome into 0% or an uncertain one into 100%.</summary>
    /// <param name="chance">Probability, from 0 to 1.</param>
    internal static string FormatChance(double chance)
    {
        double percent = chance * 100;
        int digits = percent switch
        {
            >= 10 and < 99.5 => 0,
            >= 0.1 and <= 99.9 => 1,
            _ => 2,
        };
        if (chance is > 0 and < 1) percent = Math.Clamp(Math.Round(percent, digits), 0.01, 99.99);
        return NumberFormatHelper.Percent((decimal)percent);
    }

    protected override void OnEnabled()
    {
        if (chest is null) return;

        LocalizationItem.Set(parts.Frame.Title, chest.NameLabel);
        LocalizationItem.Set(parts.Cards, "lbl_chest_cards", NumberFormatHelper.Format(chest.DisplayedCardNumber));
        parts.GuaranteedCards.Init(chest.Type);
        float top = PictureHeight + (parts.GuaranteedCards.Object.ActiveSelf ? 104 : 62);
        parts.Text.Rect.Place(0, top, PictureWidth, Height - top);

        var chances = chest.GetChances();
        bool hasRare = chances.Any(static chance => chance.Key != RarityType.Normal && chance.Value != default);
        foreach (var (rarity, strip, item, dust) in parts.Chances)
        {
            // A chest without anything rare shows only the row for normal items. Three rows of 0% would tell the player nothing.
            strip.SetActive(rarity != RarityType.Normal == hasRare);
            item.Text = FormatChance(chances[rarity].Item);
            dust.Text = FormatChance(chances[rarity].Dust);
        }

        bool hasBar = chest.Milestones.IsEnabled && ShopState.IsChestSoldInSection(chest.Type);
        parts.Bar.SetActive(hasBar);
        if (hasBar) parts.Milestones.Init(chest);
    }

    private static int ShownRarity => chest is null ? 0 : GamePictures.RarityOf(chest.Type);

    private sealed record ChanceRow(RarityType Rarity, SceneObject Object, Label Item, Label Dust);

    private sealed record Parts(
        PopupFrame Frame, Label Cards, ChestRarityCardsInfoUIPanel GuaranteedCards, Label Text, IReadOnlyList<ChanceRow> Chances, SceneObject Bar,
        MilestoneUIProgressBar Milestones);
}

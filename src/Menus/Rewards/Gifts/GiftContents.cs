using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Texts;
using Kelthorn.Ui;
using Morvek.Common;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Rewards;

/// <summary>The main part of a gift popup: an image of the gift, with a description of its contents beside it.</summary>
internal sealed class GiftContents
{
    private const float PictureSize = 380, Gap = 36, LineHeight = 48, IconSize = 44, NumberSize = 40, NameSize = 28;

    private readonly PageMaker make;
    private readonly RectTransform column;
    private readonly Label descriptionLabel, materialsLabel, arenaLabel, bonusLabel;

    /// <summary>Line with the cards and resources that the gift is guaranteed to contain.</summary>
    private readonly RectTransform guaranteedLine;
    private GiftType gift = GiftType.Gift1;

    public GiftContents(PageMaker make, RectTransform card)
    {
        this.make = make;
        var row = new SceneObject("Contents", card).Rect;
        row.Object.Add(new HorizontalLayout { Spacing = Gap, Stretches = true });
        row.Object.Add(new LayoutElement { PreferredHeight = PictureSize });
        var picture = make.Paper.Paint(row, "Picture", () => gift, static (p, s, gift) => DrawPicture(p, s.X, gift), "gift");
        picture.Object.Add(new LayoutElement { PreferredWidth = PictureSize });

        column = new SceneObject("Column", row).Rect;
        column.Object.Add(new VerticalLayout { Spacing = 10, Stretches = true });
        column.Object.Add(new LayoutElement { PreferredWidth = 0, FlexWeight = 1 });
        descriptionLabel = make.MultilineText(column, "lbl_gift_text");

        var line = AddLine("lbl_gift_inside").Line;
        var fan = Prize.Material(0, 1, static (_, _, _) => { });
        make.Paper.Paint(line, "Materials", (p, size) => fan.Draw(p, P(size.X / 2, size.Y / 2), size.X / 2), "materials", overhang: 8)
            .Rect.SizeDelta = new(IconSize);
        materialsLabel = AddNumber(line);
        (line, arenaLabel) = AddLine("lbl_gift_arena");
        bonusLabel = AddNumber(line);
        guaranteedLine = AddLine("lbl_gift_cards").Line;
    }

    /// <summary>Adds a line with a clock icon and a time at the bottom.</summary>
    /// <returns>The label that shows the time.</returns>
    public Label AddTime()
    {
        new SceneObject("Gap", column).Add(new LayoutElement { PreferredHeight = 0, FlexWeight = 1 });
        var line = new SceneObject("Time", column).Rect;
        line.Object.Add(new HorizontalLayout { Alignment = new(0, 0.5f) });
        return make.Paper.IconLabel(line, Icon.Clock, "", NumberSize);
    }

    /// <summary>Shows the contents of a gift.</summary>
    /// <param name="settings">Settings of the gift.</param>
    /// <param name="arena">Arena in which the gift was won, starting at 1. Determines the number of bonus materials.</param>
    public void Show(GiftSettings settings, int arena)
    {
        gift = Enum.Parse<GiftType>(settings.Name);
        int bonusMaterials = settings.GetArenaResourceBonus(arena);
        LocalizationItem.Set(descriptionLabel, GetDescriptionKey(settings));
        materialsLabel.Text = NumberFormatHelper.Format(settings.CountMaterials());
        LocalizationItem.Set(arenaLabel, "lbl_gift_arena", $"{arena}");
        bonusLabel.Text = $"+ {NumberFormatHelper.Format(bonusMaterials)}";
        bonusLabel.Rect.Parent!.Object.SetActive(bonusMaterials > 0);

        foreach (var former in guaranteedLine.Children.Skip(1).ToArray()) former.Object.DestroyNow();
        var cards = settings.RaritySetting
            .Where(static rule => rule.Value.ResourceCard > 0 && GiftSettings.HasUsefulMaterial(rule.Key))
            .OrderBy(static rule => rule.Key).ToArray();
        var extras = settings.GetGuaranteedControlledResources();
        guaranteedLine.Object.SetActive(cards.Length + extras.Length > 0);
        Templates.Build(() =>
        {
            foreach (var (rarity, rule) in cards) AddGuaranteed(Prize.Material((int)rarity, 1, static (_, _, _) => { }), rule.ResourceCard);
            foreach (var extra in extras) AddGuaranteed(RewardFace.PrizeOf(extra.ToRewardData()), extra.Value);
            return guaranteedLine;
        });
    }

    private static string GetDescriptionKey(GiftSettings settings)
    {
        if (!settings.CanContain(ResourceType.Coins)) return "lbl_gift_text_first";
        return settings.ReplacesMaterialsWithCoins() ? "lbl_gift_text_coins" : "lbl_gift_text";
    }

    private void AddGuaranteed(Prize prize, int count)
    {
        make.Paper.Paint(guaranteedLine, "Sure", (p, size) => prize.Draw(p, P(size.X / 2, size.Y / 2), size.X / 2), overhang: 8)
            .Rect.SizeDelta = new(IconSize);
        AddNumber(guaranteedLine).Text = NumberFormatHelper.Format(count);
    }

    /// <summary>Adds a line with text on the left. Anything added to the line later appears on the right.</summary>
    private (RectTransform Line, Label Name) AddLine(string key)
    {
        var line = new SceneObject(key, column).Rect;
        line.Object.Add(new HorizontalLayout { Spacing = 12, Alignment = new(0, 0.5f) });
        line.Object.Add(new LayoutElement { PreferredHeight = LineHeight });
        var name = make.Text(line, key, NameSize, make.World.Tone(7));
        name.Object.Add(new LayoutElement { FlexWeight = 1, CanShrink = true });
        return (line, name);
    }

    private Label AddNumber(RectTransform line)
    {
        var number = make.Paper.Text(line, "", NumberSize);
        number.Wraps = false;
        return number;
    }

    private static void DrawPicture(Paper p, float size, GiftType gift)
    {
        SKPoint middle = P(size / 2, size / 2);
        Halo.Draw(p, Box(0, 0, size, size, 16), middle, size * 0.29f, GamePictures.RarityOf(gift));
        GamePictures.GetGiftPicture(gift)(p, middle, size * 0.32f);
    }
}

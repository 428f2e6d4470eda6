using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Texts;
using Kelthorn.Ui;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Menus;

/// <summary>A selectable card that summarises a saved profile.</summary>
internal sealed class PlayerDataCard
{
    public const float Height = 300;

    private const float Side = 28;

    private readonly Painting picture;
    private SaveSummary? data;

    public PlayerDataCard(PageMaker make, RectTransform row, ToggleGroup group)
    {
        picture = make.Paper.Paint(row, "Profile", () => (data, Toggle.IsOn, Toggle.State), Draw, overhang: 30);
        picture.IsPointerTarget = true;
        picture.Object.Add(new LayoutElement { PreferredWidth = 0, PreferredHeight = Height, FlexWeight = 1 });
        picture.Object.Add(Toggle);
        picture.Object.Add<ClickSound>();
        Toggle.Group = group;
    }

    public Toggle Toggle { get; } = new();

    public void SetData(SaveSummary summary)
    {
        data = summary;
        picture.Redraw();
    }

    /// <summary>Draws the card. The selected card is raised and has a gold strip.</summary>
    private static void Draw(Paper p, Vector2 size, (SaveSummary? Data, bool IsOn, ControlState Control) now)
    {
        if (now is not { Data: { } data, IsOn: var isOn }) return;
        float right = size.X - Side;
        var strip = isOn ? Style.Gold : p.World.Tone(3.4f);
        var face = p.World.Tone(now.Control == ControlState.Hover ? 0 : 0.6f);
        CardParts.Card(p, Box(0, 0, size.X, size.Y - Style.StripHeight, Style.CornerRadius), strip, isOn ? 10 : Style.StripHeight, face);
        p.Text(Localization.Get(data.IsCloud ? "lbl_saves_cloud" : "lbl_saves_device"), Side, 50, 28, p.Ink, maxWidth: right - Side - 60);
        p.Text(SaveSummary.FormatTime(data.SaveTime), Side, 86, 23, p.World.Tone(6), heavy: false);
        if (isOn) CardParts.Tick(p, P(right - 20, 42), 22);

        SKPoint level = P(Side + 34, 152);
        Icons.Draw(p, Icon.Star, level, 38);
        p.Text($"{data.Level}", level.X, level.Y + 10, 25, p.Ink, SKTextAlign.Center);
        float progress = CardParts.GetFraction(data.ExpInLevel, data.ExpForLevel);
        CardParts.Bar(p, Side + 86, 150, right - Side - 86, 20, progress, Style.Gold);
        p.Text(Letters.FormatNumber(data.HasNextLevel ? data.ExpInLevel : 0), right, 138, 23, p.Ink, SKTextAlign.Right);

        (Icon Icon, int Amount)[] resources = [(Icon.Coin, data.Coins), (Icon.Gem, data.Gems), (Icon.Dust, data.Dust)];
        float columnWidth = (right - Side) / resources.Length;
        for (int i = 0; i < resources.Length; i++)
        {
            CardParts.IconAndText(
                p, resources[i].Icon, Letters.FormatNumber(resources[i].Amount),
                Side + i * columnWidth, 244, 28, p.Ink, maxWidth: columnWidth - 12);
        }
    }
}

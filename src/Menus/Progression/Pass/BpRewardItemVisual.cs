using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Rewards;
using Kelthorn.Ui;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Progression;

/// <summary>
/// The card of a season reward. It shows whether the player can claim the reward. Cards that look the same share a cached picture.
/// </summary>
internal sealed class BpRewardItemVisual : Graphic
{
    public const float Width = 196, Height = 310;

    private const float Edge = 10;
    private const float Foot = 82;
    private const float PictureSize = 68;
    private const float LightSize = 66;
    private const float AboveName = 16;
    private const float NameSize = 28;
    private const float Sign = 26;

    /// <summary>Height of the coloured strip below a card that can be claimed, in canvas units. The card is raised by as much.</summary>
    private const float Raised = 14;

    private readonly PaperWorld world;
    private readonly bool isPremium;
    private readonly string take;
    private string id = "";
    private Prize prize = null!;

    /// <param name="world">World whose paper colours the card uses.</param>
    /// <param name="isPremium">Whether the reward requires a pass.</param>
    /// <param name="take">Text on the card while the reward can be claimed.</param>
    public BpRewardItemVisual(PaperWorld world, bool isPremium, string take)
    {
        (this.world, this.isPremium, this.take) = (world, isPremium, take);
        Overhang = 30 + Raised;
        IsTarget = true;
    }

    public BpRewardState State { get; set; }

    /// <summary>Whether the player already owns the item, and would receive dust instead.</summary>
    public bool IsOwned { get; set; }

    /// <summary>Whether other cards cover this one. Covered cards aren't drawn.</summary>
    public bool IsCovered { get; set; }

    public required Button Button { get; init; }

    protected override object Look => IsCovered ? "" : Now;

    private Face Now => new(id, isPremium, State, IsOwned, Button.State);

    /// <summary>Sets the displayed reward.</summary>
    public void Setup(IRewardItem reward)
    {
        id = $"{reward.RewardId} {Typefaces.Language}";             // the picture contains text, so each language needs its own
        prize = RewardFace.PrizeOf(reward);
    }

    /// <summary>Starts painting the card on other threads, so that it is ready when it scrolls into view.</summary>
    public void Prepare()
    {
        var (face, shown) = (Now, prize);
        PictureCache.Prepare((nameof(BpRewardItemVisual), world), face, Bounds, Canvas.PixelsPerUnit, surface => Paint(surface, face, shown));
    }

    protected override void Draw(SKCanvas canvas, Vector2 size)
    {
        if (IsCovered) return;
        var (face, shown) = (Now, prize);
        PictureCache.Draw(canvas, (nameof(BpRewardItemVisual), world), face, Bounds, Canvas.PixelsPerUnit, surface => Paint(surface, face, shown));
    }

    private void Paint(SKCanvas canvas, Face face, Prize prize)
    {
        using var p = new Paper(canvas, world);
        bool isReady = face.State == BpRewardState.Achieved;
        bool isTaken = face.State == BpRewardState.Received;

        float rest = isReady ? Raised : Style.Strip;
        float show = face.Control switch { ControlState.Hover => rest + 3, ControlState.Pressed => 0, _ => rest };
        if (isTaken) show = 0;
        else canvas.Translate(0, isReady ? -show : Style.Strip - show);

        var strip = isPremium ? Style.GoldDark : world.Tone(4);
        if (isReady) strip = Style.Gold;
        var paper = isPremium ? Rarity.Worlds[3].Tone(1) : world.Tone(0);
        if (isTaken) paper = CardParts.Faint(p);
        var card = Box(0, 0, Width, Height, Style.Round);
        CardParts.Card(p, card, strip, show, paper);

        var window = Box(Edge, Edge, Width - 2 * Edge, Height - Edge - Foot, 12);
        var middle = P(Width / 2, Height / 2 - (isReady ? 36 + AboveName : 36));
        Halo.Draw(p, window, middle, LightSize, prize.Rank);
        canvas.Save();
        canvas.ClipPath(window, antialias: true);
        prize.Draw(p, middle, isReady ? PictureSize * 0.85f : PictureSize);
        canvas.Restore();
        if (face.IsOwned && !isTaken) CardParts.Tick(p, P(30, 30), Sign);

        if (isReady)
        {
            p.Fill(Style.Gold, Box(Edge, Height - 68, Width - 2 * Edge, 58, 14));
            p.Text(take, Width / 2, Height - 29, NameSize, p.Ink, SKTextAlign.Center, room: Width - 4 * Edge);
            CardParts.Badge(p, P(Width / 2, Height - 100), prize.Label, Letters.Fit(prize.Label, 23, Width - 5 * Edge), Width - 5 * Edge);
            return;
        }

        CardParts.Name(p, prize.Label, Width / 2, Height - 30, Width - 2 * Edge, NameSize, isTaken ? p.Ink.WithAlpha(175) : p.Ink);
        if (isTaken)
        {
            p.Fill(paper.WithAlpha(150), window);
            CardParts.Tick(p, middle, 34);
        }
        if (face.State == BpRewardState.NotPurchased)
        {
            p.Fill(p.Ink, Disc(P(Width - 30, 30), Sign));
            Icons.Draw(p, Icon.Lock, P(Width - 30, 29), 15);
        }
    }

    private sealed record Face(string Id, bool IsPremium, BpRewardState State, bool IsOwned, ControlState Control);
}

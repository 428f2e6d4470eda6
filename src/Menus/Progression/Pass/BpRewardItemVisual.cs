using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Rewards;
using Kelthorn.Ui;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Progression;

/// <summary>
/// The card of a season's reward, drawn for what the player can do with it. Cards that look alike share one picture, and those that come into sight next are painted
/// beforehand.
/// </summary>
internal sealed class BpRewardItemVisual : Graphic
{
    public const float Width = 196, Height = 310;

    private const float Edge = 10, Foot = 82, Raised = 14, PictureSize = 68, LightSize = 66, AboveName = 16, NameSize = 28, Sign = 26;

    private readonly PaperWorld world;
    private readonly bool isPremium;
    private readonly string take;
    private string id = "";
    private Prize prize = null!;

    /// <param name="isPremium">It belongs to the row of the pass.</param>
    /// <param name="take">What is written on one that can be taken.</param>
    public BpRewardItemVisual(PaperWorld world, bool isPremium, string take)
    {
        (this.world, this.isPremium, this.take) = (world, isPremium, take);
        (Overhang, IsTarget) = (30 + Raised, true);
    }

    public BpRewardState State { get; set; }

    /// <summary>The player has such a thing already, and gets its dust.</summary>
    public bool IsOwned { get; set; }

    /// <summary>Something lies over it, so it isn't drawn.</summary>
    public bool IsCovered { get; set; }

    /// <summary>Whoever presses it.</summary>
    public required Button Button { get; init; }

    protected override object Look => IsCovered ? "" : Now;

    private Face Now => new(id, isPremium, State, IsOwned, Button.State);

    /// <summary>Its words are in the picture, so each language has its own.</summary>
    public void Setup(IRewardItem reward) => (id, prize) = ($"{reward.RewardId} {Typefaces.Language}", RewardFace.PrizeOf(reward));

    /// <summary>Other threads begin to paint it, before it is seen.</summary>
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
        bool isReady = face.State == BpRewardState.Achieved, isTaken = face.State == BpRewardState.Received;
        float rest = isReady ? Raised : Style.Strip, show = isTaken ? 0 : face.Control switch { ControlState.Hover => rest + 3, ControlState.Pressed => 0, _ => rest };
        if (!isTaken) canvas.Translate(0, isReady ? -show : Style.Strip - show);
        var card = Box(0, 0, Width, Height, Style.Round);
        var window = Box(Edge, Edge, Width - 2 * Edge, Height - Edge - Foot, 12);
        var paper = isTaken ? CardParts.Faint(p) : isPremium ? Rarity.Worlds[3].Tone(1) : world.Tone(0);
        CardParts.Card(p, card, isReady ? Style.Gold : isPremium ? Style.GoldDark : world.Tone(4), show, paper);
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

using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Rewards;
using Kelthorn.Ui;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Progression;

/// <summary>Card that shows a season reward and whether the player can claim it. Cards that look the same share a cached image.</summary>
internal sealed class BpRewardItemVisual : Graphic
{
    public const float Width = 196, Height = 310;

    private const float Edge = 10;
    private const float BottomHeight = 82;
    private const float PictureSize = 68;
    private const float LightSize = 66;
    private const float AboveName = 16;
    private const float NameSize = 28;
    private const float MarkRadius = 26;

    /// <summary>Height of the coloured strip below a claimable card, in canvas units. The card is raised by the same amount.</summary>
    private const float ClaimableLift = 14;

    private readonly PaperWorld world;
    private readonly bool isPremium;
    private readonly string claimText;
    private string id = "";
    private Prize prize = null!;

    /// <param name="world">World whose paper colours the card uses.</param>
    /// <param name="isPremium">Whether the reward requires a pass.</param>
    /// <param name="claimText">Text on the card while the reward can be claimed.</param>
    public BpRewardItemVisual(PaperWorld world, bool isPremium, string claimText)
    {
        (this.world, this.isPremium, this.claimText) = (world, isPremium, claimText);
        Overhang = 30 + ClaimableLift;
        IsPointerTarget = true;
    }

    public BpRewardState State { get; set; }

    /// <summary>Whether the player already owns the item and would receive dust, the currency for outfit items, instead.</summary>
    public bool IsOwned { get; set; }

    /// <summary>Whether this card is hidden behind one of the page's fixed cards. Covered cards aren't drawn.</summary>
    public bool IsCovered { get; set; }

    public required Button Button { get; init; }

    protected override object AppearanceKey => IsCovered ? "" : CurrentFace;

    private Face CurrentFace => new(id, isPremium, State, IsOwned, Button.State);

    /// <summary>Sets the displayed reward.</summary>
    public void Setup(IRewardItem reward)
    {
        id = $"{reward.RewardId} {Typefaces.Language}";     // the image contains text, so each language needs its own
        prize = RewardFace.PrizeOf(reward);
    }

    /// <summary>Starts painting the card on background threads, so it is ready when it scrolls into view.</summary>
    public void Prepare()
    {
        var (face, shownPrize) = (CurrentFace, prize);
        PictureCache.Prepare((nameof(BpRewardItemVisual), world), face, Bounds, Canvas.PixelsPerUnit, surface => Paint(surface, face, shownPrize));
    }

    protected override void Draw(SKCanvas canvas, Vector2 size)
    {
        if (IsCovered) return;
        var (face, shownPrize) = (CurrentFace, prize);
        PictureCache.Draw(canvas, (nameof(BpRewardItemVisual), world), face, Bounds, Canvas.PixelsPerUnit, surface => Paint(surface, face, shownPrize));
    }

    private void Paint(SKCanvas canvas, Face face, Prize prize)
    {
        using var p = new Paper(canvas, world);
        bool isClaimable = face.State == BpRewardState.Achieved;
        bool isClaimed = face.State == BpRewardState.Received;

        float restHeight = isClaimable ? ClaimableLift : Style.StripHeight;
        float stripHeight = face.Control switch { ControlState.Hover => restHeight + 3, ControlState.Pressed => 0, _ => restHeight };
        if (isClaimed) stripHeight = 0;
        else canvas.Translate(0, isClaimable ? -stripHeight : Style.StripHeight - stripHeight);

        var stripColor = isPremium ? Style.GoldDark : world.Tone(4);
        if (isClaimable) stripColor = Style.Gold;
        var faceColor = isPremium ? Rarity.Worlds[3].Tone(1) : world.Tone(0);
        if (isClaimed) faceColor = CardParts.GetDisabledColor(p);
        var card = Box(0, 0, Width, Height, Style.CornerRadius);
        CardParts.Card(p, card, stripColor, stripHeight, faceColor);

        var window = Box(Edge, Edge, Width - 2 * Edge, Height - Edge - BottomHeight, 12);
        var middle = P(Width / 2, Height / 2 - (isClaimable ? 36 + AboveName : 36));
        Halo.Draw(p, window, middle, LightSize, prize.Rank);
        canvas.Save();
        canvas.ClipPath(window, antialias: true);
        prize.Draw(p, middle, isClaimable ? PictureSize * 0.85f : PictureSize);
        canvas.Restore();
        if (face.IsOwned && !isClaimed) CardParts.Tick(p, P(30, 30), MarkRadius);

        if (isClaimable)
        {
            p.Fill(Style.Gold, Box(Edge, Height - 68, Width - 2 * Edge, 58, 14));
            p.Text(claimText, Width / 2, Height - 29, NameSize, p.Ink, SKTextAlign.Center, maxWidth: Width - 4 * Edge);
            CardParts.Badge(p, P(Width / 2, Height - 100), prize.Label, Letters.FitSize(prize.Label, 23, Width - 5 * Edge), Width - 5 * Edge);
            return;
        }

        CardParts.Name(p, prize.Label, Width / 2, Height - 30, Width - 2 * Edge, NameSize, isClaimed ? p.Ink.WithAlpha(175) : p.Ink);
        if (isClaimed)
        {
            p.Fill(faceColor.WithAlpha(150), window);
            CardParts.Tick(p, middle, 34);
        }
        if (face.State == BpRewardState.NotPurchased)
        {
            p.Fill(p.Ink, Disc(P(Width - 30, 30), MarkRadius));
            Icons.Draw(p, Icon.Lock, P(Width - 30, 29), 15);
        }
    }

    private sealed record Face(string Id, bool IsPremium, BpRewardState State, bool IsOwned, ControlState Control);
}

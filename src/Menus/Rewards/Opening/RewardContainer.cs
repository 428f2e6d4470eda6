using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Rewards;

/// <summary>The chest or gift that a <see cref="RewardOpeningPopup"/> opens. Its pivot is at the centre of the bottom edge.</summary>
internal sealed class RewardContainer : Graphic
{
    /// <summary>
    /// Space around the chest or gift for decorations that extend beyond its rectangle, as a multiple of <see cref="Radius"/>.
    /// </summary>
    private const float OverhangFactor = 1.4f;

    /// <summary>How far <see cref="Lift"/> opens the lid. 0 is closed and 1 is fully open.</summary>
    private const float AjarAmount = 0.36f;

    private Kind kind = Kind.Of(ChestType.Chest1);

    /// <summary>How far the lid is open, from 0 (closed) to 1 (fully open). Above 1, a gift's lid flies off.</summary>
    private float openAmount;

    private float lastDrawnAmount;

    /// <summary>Whether the face on a chest's lock has its eyes open. Gifts have no face.</summary>
    public bool IsAwake { get; set; }

    /// <summary>Half the width of the chest or gift before scaling, in canvas units.</summary>
    public float Radius => Rect.Width / 2;

    /// <summary>Height of the rim that the cards fly out over, in canvas units before scaling.</summary>
    public float Rim => kind.Rim * Radius;

    /// <summary>Shows a different chest or gift, with its lid closed.</summary>
    /// <param name="kind">Appearance of the chest or gift.</param>
    /// <param name="radius">Half its width, in canvas units.</param>
    public void Show(Kind kind, float radius)
    {
        this.kind = kind;
        IsAwake = false;
        openAmount = 0;
        Rect.Pivot = new(0.5f, 0);
        Rect.SizeDelta = new(radius * 2);
        Overhang = radius * OverhangFactor;
        PictureCache.Forget(this);
    }

    /// <summary>Updates the animation that opens the lid slightly to let out some light.</summary>
    /// <param name="progress">Progress of the animation, from 0 to 1.</param>
    public void Lift(float progress) => openAmount = progress * AjarAmount;

    /// <summary>Opens the lid fully. On gifts, it then flies off as the progress increases.</summary>
    /// <param name="progress">Progress of the lid's flight, from 0 to 1. Has no effect on chests.</param>
    public void Open(float progress) => openAmount = float.Lerp(1, kind.FinalOpenAmount, progress);

    protected override void Draw(SKCanvas canvas, Vector2 size)
    {
        float openAmount = this.openAmount;
        bool isAwake = IsAwake;
        bool isMoving = openAmount != lastDrawnAmount;
        lastDrawnAmount = openAmount;

        if (isMoving) Paint(canvas, size, openAmount, isAwake);
        else PictureCache.Draw(canvas, this, (openAmount, isAwake), Bounds, Canvas.PixelsPerUnit, surface => Paint(surface, size, openAmount, isAwake));
    }

    protected override void OnDestroyed() => PictureCache.Forget(this);

    private void Paint(SKCanvas canvas, Vector2 size, float openAmount, bool isAwake)
    {
        using var paper = new Paper(canvas, PaperWorld.Castle);
        kind.Draw(paper, P(size.X / 2, size.Y), size.X / 2, openAmount, isAwake);
    }

    /// <summary>Appearance and sound of a type of chest or gift.</summary>
    /// <param name="Rarity">Rarity from 0 to 3, which determines the colour of the light.</param>
    /// <param name="Sound">Name of the opening sound.</param>
    /// <param name="Rim">Height of the rim, as a multiple of half the width.</param>
    /// <param name="FinalOpenAmount">
    /// How far the lid is open at the end of the animation. 1 is fully open, and at higher values the lid flies off.
    /// </param>
    /// <param name="Draw">
    /// Draws the chest or gift. Receives the paper to draw on, the centre of the bottom edge, half the width, how far the lid is open, and
    /// whether the face has its eyes open.
    /// </param>
    internal sealed record Kind(int Rarity, string Sound, float Rim, float FinalOpenAmount, Action<Paper, SKPoint, float, float, bool> Draw)
    {
        private static readonly string[] chestSounds = ["ChestOpening", "ChestOpeningRare", "ChestOpeningEpic", "ChestOpeningLeg"];

        public static Kind Of(ChestType chest)
        {
            int rarity = GamePictures.RarityOf(chest);
            return new(rarity, chestSounds[rarity], Chest.BodyHeight, 1, (p, foot, r, open, isAwake) => Chest.Draw(p, foot, r, rarity, open, isAwake));
        }

        public static Kind Of(GiftType gift)
        {
            int rarity = GamePictures.RarityOf(gift);
            return new(
                rarity, "GiftOpening", Gift.GetBodyHeight(rarity), Gift.LidGone,
                (p, foot, r, open, _) => Gift.Draw(p, foot - P(0, r), r, rarity, open, gift == GiftType.Royal));
        }
    }
}

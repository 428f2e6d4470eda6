using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Rewards;

/// <summary>The chest or the parcel that is opened. Its rectangle stands on its foot.</summary>
internal sealed class OpenedThing : Graphic
{
    /// <summary>How far horns and rays reach out, in half widths.</summary>
    private const float Crest = 1.4f;

    private const float Ajar = 0.36f;

    private Kind kind = Kind.Of(ChestType.Chest1);
    private float open, shown;

    public bool IsAwake { get; set; }

    /// <summary>Half its width at rest.</summary>
    public float Radius => Rect.Width / 2;

    /// <summary>From its foot up to where things come out.</summary>
    public float Rim => kind.Rim * Radius;

    public void Show(Kind kind, float radius)
    {
        this.kind = kind;
        (IsAwake, open) = (false, 0);
        Rect.Pivot = new(0.5f, 0);
        Rect.SizeDelta = new(radius * 2);
        Overhang = radius * Crest;
        PictureCache.Forget(this);
    }

    /// <summary>Light comes out below the lid.</summary>
    /// <param name="way">0 to 1.</param>
    public void Lift(float way) => open = way * Ajar;

    /// <summary>A chest stands open; the lid of a parcel flies away.</summary>
    /// <inheritdoc cref="Lift"/>
    public void Open(float way) => open = float.Lerp(1, kind.Opened, way);

    protected override void Draw(SKCanvas canvas, Vector2 size)
    {
        var (open, isAwake, isMoving) = (this.open, IsAwake, this.open != shown);
        shown = open;
        if (isMoving) Paint(canvas, size, open, isAwake);
        else PictureCache.Draw(canvas, this, (open, isAwake), Bounds, Canvas.PixelsPerUnit, surface => Paint(surface, size, open, isAwake));
    }

    protected override void OnDestroyed() => PictureCache.Forget(this);

    private void Paint(SKCanvas canvas, Vector2 size, float open, bool isAwake)
    {
        using var paper = new Paper(canvas, PaperWorld.Castle);
        kind.Draw(paper, P(size.X / 2, size.Y), size.X / 2, open, isAwake);
    }

    /// <param name="Rarity">0 to 3; it lights the room.</param>
    /// <param name="Sound">Of its opening.</param>
    /// <param name="Rim">In half widths.</param>
    /// <param name="Opened">How far it opens in the end: 1, or more if something flies away.</param>
    /// <param name="Draw">Gets its foot, half its width, how far it is open, and whether it is awake.</param>
    internal sealed record Kind(int Rarity, string Sound, float Rim, float Opened, Action<Paper, SKPoint, float, float, bool> Draw)
    {
        private static readonly string[] chestSounds = ["ChestOpening", "ChestOpeningRare", "ChestOpeningEpic", "ChestOpeningLeg"];

        public static Kind Of(ChestType chest)
        {
            int rarity = GamePictures.RarityOf(chest);
            return new(rarity, chestSounds[rarity], Chest.Rim, 1, (p, foot, r, open, isAwake) => Chest.Draw(p, foot, r, rarity, open, isAwake));
        }

        public static Kind Of(GiftType gift)
        {
            int rarity = GamePictures.RarityOf(gift);
            return new(rarity, "GiftOpening", Gift.Rim(rarity), Gift.LidGone, (p, foot, r, open, _) => Gift.Draw(p, foot - P(0, r), r, rarity, open, gift == GiftType.Royal));
        }
    }
}

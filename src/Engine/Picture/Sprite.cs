using System.Numerics;
using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>A picture that can be shown anywhere and in any size: an image, or a function that paints one.</summary>
public sealed class Sprite
{
    private static readonly SKSamplingOptions smooth = new(SKFilterMode.Linear, SKMipmapMode.Nearest);
    private readonly Action<SKCanvas>? paint;
    private PreparedPicture? prepared;
    private float preparedScale;

    public Sprite(SKImage image, string name = "")
    {
        (Image, Name, Size) = (image, name, new(image.Width, image.Height));
    }

    /// <param name="size">The box it is painted in, from the upper left corner, y down.</param>
    /// <param name="paint">Called once for each size in which the sprite is seen.</param>
    /// <param name="name">For messages.</param>
    public Sprite(Vector2 size, Action<SKCanvas> paint, string name = "")
    {
        (this.paint, Name, Size) = (paint, name, size);
    }

    public string Name { get; }

    public Vector2 Size { get; }

    /// <summary>The point (0 to 1, y up) that stands where the sprite is placed.</summary>
    public Vector2 Pivot { get; init; } = new(0.5f);

    /// <summary>How many units of its size make one unit of the world.</summary>
    public float PixelsPerUnit { get; init; } = 100;

    /// <summary>Room beside the box for what is painted beyond it, such as a shadow.</summary>
    public float Overhang { get; init; }

    /// <summary>It takes longer to paint than a frame has: another thread does it, from the moment when an <see cref="Engine.Image"/> gets the sprite.</summary>
    public bool IsCostly { get; init; }

    /// <summary>The image it was made of; null if it is painted.</summary>
    public SKImage? Image { get; }

    private SKRect Bounds => new(-Overhang, -Overhang, Size.X + Overhang, Size.Y + Overhang);

    /// <summary>Has it painted if that takes long. The largest size counts in which it is seen.</summary>
    /// <param name="scale">Pixels to a unit.</param>
    public void Prepare(float scale)
    {
        if (!IsCostly) return;
        prepared ??= new(Bounds, paint!);
        prepared.Prepare(preparedScale = MathF.Max(preparedScale, scale));
    }

    /// <summary>Draws it into a rectangle of the canvas's current units.</summary>
    /// <param name="fullScale">Pixels to a unit when it is at rest, see <see cref="PictureCache"/>.</param>
    public void Draw(SKCanvas canvas, SKRect into, float fullScale = 1, SKPaint? through = null) => TryDraw(canvas, into, fullScale, through, mayBeLate: false);

    /// <inheritdoc cref="PictureCache.TryDraw"/>
    internal bool TryDraw(SKCanvas canvas, SKRect into, float fullScale, SKPaint? through, bool mayBeLate)
    {
        if (Image is not null)
        {
            canvas.DrawImage(Image, into, smooth, through);
            if (through is null && Image.AlphaType == SKAlphaType.Opaque) FrameLayers.Cover(canvas, into);
            return true;
        }
        canvas.Save();
        canvas.Translate(into.Left, into.Top);
        canvas.Scale(into.Width / Size.X, into.Height / Size.Y);
        bool isShown = true;
        float full = MathF.Round(fullScale * MathF.Max(into.Width / Size.X, into.Height / Size.Y), 3);
        if (IsCostly)
        {
            Prepare(full > 0 ? full : 1);
            if (through is not null) canvas.SaveLayer(Bounds, through);
            prepared!.Draw(canvas);
            if (through is not null) canvas.Restore();
        }
        else isShown = PictureCache.TryDraw(canvas, this, full, Bounds, full, paint!, through, mayBeLate);
        canvas.Restore();
        return isShown;
    }

    public override string ToString() => Name;
}

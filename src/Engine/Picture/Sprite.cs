using System.Numerics;
using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>A reusable graphic that can be drawn at any size. It comes from either an image or a paint function.</summary>
public sealed class Sprite
{
    private static readonly SKSamplingOptions smooth = new(SKFilterMode.Linear, SKMipmapMode.Nearest);
    private readonly Action<SKCanvas>? paint;
    private PreparedPicture? preparedPicture;
    private float preparedScale;

    public Sprite(SKImage image, string name = "")
    {
        (Image, Name, Size) = (image, name, new(image.Width, image.Height));
    }

    /// <summary>Creates a sprite that is painted by a function.</summary>
    /// <param name="size">Size of the area to paint. The origin is at the top left, with y pointing down.</param>
    /// <param name="paint">Paints the sprite. Called once for each size at which the sprite is shown, on another thread.</param>
    /// <param name="name">Name used in log messages.</param>
    public Sprite(Vector2 size, Action<SKCanvas> paint, string name = "")
    {
        (this.paint, Name, Size) = (paint, name, size);
    }

    public string Name { get; }

    public Vector2 Size { get; }

    /// <summary>
    /// Point of the sprite that is placed at the object's position, from (0, 0) at the bottom left to (1, 1) at the top right.
    /// </summary>
    public Vector2 Pivot { get; init; } = new(0.5f);

    /// <summary>Number of <see cref="Size"/> units per world unit.</summary>
    public float PixelsPerUnit { get; init; } = 100;

    /// <summary>Width of the margin painted beyond <see cref="Size"/> on each side, for example for a shadow.</summary>
    public float Overhang { get; init; }

    /// <summary>
    /// Whether painting the sprite takes longer than a frame. If so, other threads start painting it as soon as an
    /// <see cref="Engine.Image"/> uses it.
    /// </summary>
    public bool IsCostly { get; init; }

    /// <summary>The image that the sprite was created from, or null if a function paints it.</summary>
    public SKImage? Image { get; }

    private SKRect Bounds => new(-Overhang, -Overhang, Size.X + Overhang, Size.Y + Overhang);

    /// <summary>
    /// Starts painting a costly sprite before it is shown, at the largest scale requested so far. Does nothing for other sprites.
    /// </summary>
    /// <param name="scale">Pixels per unit of <see cref="Size"/>.</param>
    public void Prepare(float scale)
    {
        if (!IsCostly) return;
        preparedPicture ??= new(Bounds, paint!);
        preparedScale = MathF.Max(preparedScale, scale);
        preparedPicture.Prepare(preparedScale);
    }

    /// <summary>Draws the sprite.</summary>
    /// <param name="canvas">Canvas to draw on.</param>
    /// <param name="area">Rectangle to fill, in local canvas coordinates.</param>
    /// <param name="fullScale">
    /// Pixels per canvas unit at the sprite's normal size, see <see cref="PictureCache.Draw"/>. Pass 0 if there is no normal size, as for
    /// sprites in the world.
    /// </param>
    /// <param name="imagePaint">Paint applied to the finished image, such as a tint. Pass null to draw the image unchanged.</param>
    public void Draw(SKCanvas canvas, SKRect area, float fullScale = 1, SKPaint? imagePaint = null) =>
        TryDraw(canvas, area, fullScale, imagePaint, canPostpone: false);

    /// <summary>Draws the sprite. A sprite that isn't painted yet may be left out of this frame.</summary>
    /// <inheritdoc cref="Draw"/>
    /// <param name="canPostpone">Whether the sprite may appear in a later frame instead of delaying this one.</param>
    /// <returns>False if the sprite isn't painted yet and was left out of this frame.</returns>
    internal bool TryDraw(SKCanvas canvas, SKRect area, float fullScale, SKPaint? imagePaint, bool canPostpone)
    {
        if (Image is not null)
        {
            canvas.DrawImage(Image, area, smooth, imagePaint);
            if (imagePaint is null && Image.AlphaType == SKAlphaType.Opaque) FrameLayers.ReportOpaqueArea(canvas, area);
            return true;
        }

        canvas.Save();
        canvas.Translate(area.Left, area.Top);
        canvas.Scale(area.Width / Size.X, area.Height / Size.Y);

        bool isShown = true;
        float spriteScale = MathF.Round(fullScale * MathF.Max(area.Width / Size.X, area.Height / Size.Y), 3);
        if (IsCostly)
        {
            Prepare(spriteScale > 0 ? spriteScale : 1);
            if (imagePaint is not null) canvas.SaveLayer(Bounds, imagePaint);
            preparedPicture!.Draw(canvas);
            if (imagePaint is not null) canvas.Restore();
        }
        else
        {
            isShown = PictureCache.TryDraw(canvas, this, spriteScale, Bounds, spriteScale, paint!, imagePaint, canPostpone);
        }

        canvas.Restore();
        return isShown;
    }

    public override string ToString() => Name;
}

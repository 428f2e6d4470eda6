/*
 * Holds the shared palette and the helpers that write text on a canvas and store a finished
 * surface as a PNG.
 */
using SkiaSharp;

namespace Kelthorn.Tools.SoundLab;

/// <summary>Colours and drawing methods shared by all images that this tool creates.</summary>
internal static class PictureStyle
{
    public static readonly SKColor White = new(0xFF, 0xF6, 0xE0);
    public static readonly SKColor GridLine = new(0xE0, 0xD0, 0xB0);
    public static readonly SKColor Ink = new(0x14, 0x12, 0x38);
    public static readonly SKColor Orange = new(0xF0, 0x60, 0x38);

    /// <summary>
    /// Loaded once, when the class is first used, and shared by all labels, so it isn't disposed
    /// with each font.
    /// </summary>
    private static readonly SKTypeface typeface = SKTypeface.FromFile(Path.Combine(Repository.Content, "Fonts", "Wispling-Regular.ttf"));

    /// <summary>
    /// The y coordinate is the baseline of the text, so letters extend upwards from it.
    /// </summary>
    public static void DrawLabel(this SKCanvas canvas, string text, float x, float y, float size, SKColor colour)
    {
        using var font = new SKFont(typeface, size);
        using var paint = new SKPaint { Color = colour, IsAntialias = true };
        canvas.DrawText(text, x, y, SKTextAlign.Left, font, paint);
    }

    /// <summary>Saves the surface as a PNG file.</summary>
    public static void Save(this SKSurface surface, string file)
    {
        using var image = surface.Snapshot();
        using var data = image.Encode(SKEncodedImageFormat.Png, 90);
        // Replaces an existing file of the same name.
        using var stream = File.Create(file);
        data.SaveTo(stream);
    }
}

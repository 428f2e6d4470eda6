using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using SkiaSharp;

namespace Kelthorn.Ui;

/// <summary>
/// A menu background whose drawing and visual theme can change while it is visible. Changes are painted on another thread and then fade in.
/// Otherwise like <see cref="PaperBackground"/>.
/// </summary>
public sealed class WorldBackground : Graphic
{
    private const float FadeSeconds = 0.15f;

    private PreparedBackground? currentPicture;

    /// <summary>The new background while it is being painted or faded in, or null if nothing has changed.</summary>
    private PreparedBackground? nextPicture;

    /// <summary>Opacity of <see cref="nextPicture"/>, from 0 to 1.</summary>
    private float fadeProgress;

    public PaperWorld World { get; set; } = PaperWorld.Camp;

    public required Action<Paper> Painter { get; set; }

    /// <summary>
    /// Null while a new background is being painted or faded in, which redraws this element every frame. Otherwise constant, because
    /// <see cref="PreparedPicture"/> reports changes to its image itself.
    /// </summary>
    protected override object? AppearanceKey => nextPicture is null ? "" : null;

    protected override void Draw(SKCanvas canvas, Vector2 size)
    {
        if (currentPicture?.Size != size) Restart(size);
        currentPicture!.Draw(canvas);
        if (nextPicture is null || !nextPicture.IsReady) return;

        using var fadePaint = new SKPaint { Color = SKColors.White.WithAlpha((byte)(255 * fadeProgress)) };
        canvas.SaveLayer(fadePaint);
        nextPicture.Draw(canvas);
        canvas.Restore();
    }

    protected override void OnFrame()
    {
        if (currentPicture is null) return;

        if (!IsUpToDate(nextPicture ?? currentPicture))
        {
            nextPicture?.Dispose();
            nextPicture = IsUpToDate(currentPicture) ? null : new(World, currentPicture.Size, Painter);
            fadeProgress = 0;
        }

        if (nextPicture is not { IsReady: true }) return;
        fadeProgress += Time.UnscaledDelta / FadeSeconds;
        if (fadeProgress < 1) return;
        currentPicture.Dispose();
        (currentPicture, nextPicture) = (nextPicture, null);
    }

    protected override void OnDisabled() => DisposePictures();

    /// <summary>Returns whether a background was painted with the current drawing and visual theme.</summary>
    private bool IsUpToDate(PreparedBackground picture) => picture.World == World && picture.Painter == Painter;

    /// <summary>Discards the painted backgrounds and starts painting at a new size.</summary>
    private void Restart(Vector2 size)
    {
        DisposePictures();
        currentPicture = new(World, size, Painter);
    }

    private void DisposePictures()
    {
        currentPicture?.Dispose();
        nextPicture?.Dispose();
        currentPicture = nextPicture = null;
    }
}

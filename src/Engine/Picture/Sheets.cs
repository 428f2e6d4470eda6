using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>
/// The layers of a picture, from the lowest up. Each is taken down by itself: what lies below an image that fills the whole picture is neither drawn nor waited for.
/// </summary>
/// <param name="canvas">Where all of them come in the end.</param>
/// <param name="isFrame">The next one follows at once: small things may be missing for a moment.</param>
internal sealed class Sheets(SKCanvas canvas, bool isFrame)
{
    private static Sheets? current;

    private readonly List<SKPictureRecorder> taken = [];
    private readonly SKRectI whole = canvas.DeviceClipBounds;
    private SKCanvas? open;
    private int lowest;

    /// <summary>While it isn't 0, all that is drawn becomes part of something that one can see through.</summary>
    public static int Fading { get; set; }

    private bool IsFrame => isFrame;

    public void Add(Action<SKCanvas> draw)
    {
        var recorder = new SKPictureRecorder();
        taken.Add(recorder);
        (current, Fading, open) = (this, 0, recorder.BeginRecording(whole));
        open.SetMatrix(canvas.TotalMatrix);
        draw(open);
        current = null;
    }

    /// <summary>Whether what is drawn on this canvas can follow in the next frame, if it isn't painted yet.</summary>
    public static bool CanWait(SKCanvas canvas) => current is { IsFrame: true } sheets && sheets.open == canvas;

    /// <summary>An image without holes was drawn into this rectangle of the canvas's current units.</summary>
    public static void Cover(SKCanvas canvas, SKRect place)
    {
        if (current is not { } sheets || sheets.open != canvas || Fading > 0) return;
        if (canvas.IsClipRect && canvas.DeviceClipBounds == sheets.whole && canvas.TotalMatrix.MapRect(place).Contains(sheets.whole)) sheets.lowest = sheets.taken.Count - 1;
    }

    /// <summary>Draws what can be seen. Tells whether all that can't is painted too.</summary>
    public bool Finish()
    {
        canvas.Save();
        canvas.ResetMatrix();
        for (int i = 0; i < taken.Count; i++)
        {
            using var recorder = taken[i];
            if (i < lowest) continue;
            using var sheet = recorder.EndRecording();
            canvas.DrawPicture(sheet);
        }
        canvas.Restore();
        return !Awaited.Forget();
    }
}

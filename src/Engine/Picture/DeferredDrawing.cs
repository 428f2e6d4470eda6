using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>What other threads may still be painting. A frame that is taken down waits for it at its end, and not at all if it turns out that nobody can see it.</summary>
internal sealed class DeferredDrawing : SKDrawable
{
    /// <summary>Skia alone doesn't keep them alive until it draws them.</summary>
    private static readonly List<DeferredDrawing> all = [];

    private static bool isIncomplete;

    private readonly SKRect bounds;
    private readonly Action<SKCanvas> draw;

    private DeferredDrawing(SKRect bounds, Action<SKCanvas> draw) => (this.bounds, this.draw) = (bounds, draw);

    /// <param name="bounds">What it covers, in the canvas's current units.</param>
    /// <param name="draw">Waits for the others, and draws.</param>
    public static void Draw(SKCanvas canvas, SKRect bounds, Action<SKCanvas> draw)
    {
        var awaited = new DeferredDrawing(bounds, draw);
        all.Add(awaited);
        canvas.DrawDrawable(awaited, 0, 0);
    }

    /// <summary>The frame goes without something that isn't painted yet.</summary>
    public static void LeaveOut() => isIncomplete = true;

    /// <summary>The frame is drawn. Tells whether something isn't in it because it wasn't painted yet.</summary>
    public static bool Forget()
    {
        bool any = isIncomplete || all.Count > 0;
        all.Clear();
        isIncomplete = false;
        return any;
    }

    protected override SKRect OnGetBounds() => bounds;

    protected override void OnDraw(SKCanvas canvas)
    {
        all.Remove(this);
        try { draw(canvas); }
        catch (Exception error) { Log.Exception(error, "painting"); }
    }
}

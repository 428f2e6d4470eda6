using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>
/// A drawing that other threads may still be painting. The frame waits for the painting only when recording ends, or not at all if
/// the drawing is hidden.
/// </summary>
internal sealed class DeferredDrawing : SKDrawable
{
    /// <summary>Drawings that Skia hasn't drawn yet. The list protects them from garbage collection until then.</summary>
    private static readonly List<DeferredDrawing> pending = [];

    private static bool isIncomplete;

    private readonly SKRect bounds;
    private readonly Action<SKCanvas> draw;

    private DeferredDrawing(SKRect bounds, Action<SKCanvas> draw) => (this.bounds, this.draw) = (bounds, draw);

    /// <summary>Adds a deferred drawing to the frame that is being recorded.</summary>
    /// <param name="canvas">Canvas that records the frame.</param>
    /// <param name="bounds">Area that the drawing covers, in local canvas coordinates.</param>
    /// <param name="draw">Called when recording ends. Waits for the other threads, then draws.</param>
    public static void Draw(SKCanvas canvas, SKRect bounds, Action<SKCanvas> draw)
    {
        var drawing = new DeferredDrawing(bounds, draw);
        pending.Add(drawing);
        canvas.DrawDrawable(drawing, 0, 0);
    }

    /// <summary>Marks the current frame as incomplete. Call this when leaving out a drawing that isn't painted yet.</summary>
    public static void MarkIncomplete() => isIncomplete = true;

    /// <summary>
    /// Resets the state for the next frame. Returns whether any drawing was left out of this one, including hidden drawings.
    /// </summary>
    public static bool EndFrame()
    {
        bool wasIncomplete = isIncomplete || pending.Count > 0;
        pending.Clear();
        isIncomplete = false;
        return wasIncomplete;
    }

    protected override SKRect OnGetBounds() => bounds;

    protected override void OnDraw(SKCanvas canvas)
    {
        pending.Remove(this);
        try { draw(canvas); }
        catch (Exception error) { Log.Exception(error, "painting"); }
    }
}

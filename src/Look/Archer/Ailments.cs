using SkiaSharp;

namespace Kelthorn.Look;

/// <summary>
/// The visual effects on an archer or object, such as flames or ice. If several effects belong to the same layer, only the newest one is
/// shown. Call <see cref="Step"/> every frame.
/// </summary>
public sealed class Ailments
{
    /// <summary>Duration of each lightning flash, and of the pause after it, in seconds.</summary>
    private const float BlinkTime = 0.1f;

    private readonly List<ActiveAilment> activeAilments = [];
    private float time;

    /// <summary>
    /// Drawing layers for effects: behind the archer or object, in front of it, around an archer's head, and lightning on top. Each layer
    /// only shows its newest effect.
    /// </summary>
    private enum Layer { Behind, Before, AroundHead, Over }

    /// <summary>All effects, from the oldest to the newest, including those that are fading out.</summary>
    public IReadOnlyList<ActiveAilment> Active => activeAilments;

    /// <summary>
    /// Adds an effect. Use the returned object to change its strength or to end it. If the archer or object already has the same effect,
    /// the new one continues at the current strength.
    /// </summary>
    /// <param name="kind">The effect to show.</param>
    /// <param name="seconds">
    /// Seconds until the effect begins to fade out. By default it stays until <see cref="ActiveAilment.End"/> is called.
    /// </param>
    /// <param name="strength">Initial strength, from 0 to 1. The effect grows from there.</param>
    public ActiveAilment Add(Ailment kind, float seconds = float.PositiveInfinity, float strength = 0)
    {
        float currentStrength = activeAilments.FindLast(ailment => ailment.Kind == kind)?.Strength ?? 0;
        var added = new ActiveAilment(kind, seconds, MathF.Max(strength, currentStrength));
        activeAilments.Add(added);
        return added;
    }

    /// <summary>Removes all effects immediately.</summary>
    public void Clear() => activeAilments.Clear();

    public void Step(float dt)
    {
        time += dt;
        foreach (var ailment in activeAilments) ailment.Step(dt);
        activeAilments.RemoveAll(static ailment => ailment.IsGone);
    }

    /// <summary>Draws an object together with its effects.</summary>
    /// <param name="p">Paper to draw on, in the object's local space. Flames rise and acid runs down even if the object is rotated.</param>
    /// <param name="getOutline">Returns the object's outline. Only called while there are effects.</param>
    /// <param name="wind">Horizontal wind in screen space, from -1 (left) to 1 (right).</param>
    /// <param name="draw">Draws the object without effects.</param>
    public void Draw(Paper p, Func<SKPath> getOutline, float wind, Action draw)
    {
        if (activeAilments.Count == 0)
        {
            draw();
            return;
        }
        var cut = getOutline();

        DrawUpright(p, cut, shape => DrawVisible(ailment => ObjectAilmentPainter.DrawBehind(p, shape, ailment.Kind, ailment.Strength, wind, time)));
        draw();
        DrawUpright(p, cut, shape => DrawVisible(ailment => ObjectAilmentPainter.DrawInFront(p, shape, ailment.Kind, ailment.Strength, wind, time)));
    }

    internal void DrawBehind(Paper p, Body body, float wind) =>
        DrawVisible(ailment => ArcherAilmentPainter.DrawBehind(p, body, ailment.Kind, ailment.Strength, wind, time));

    internal void DrawInFront(Paper p, Body body, Team team, float wind) =>
        DrawVisible(ailment => ArcherAilmentPainter.DrawInFront(p, body, ailment.Kind, ailment.Strength, team, wind, time));

    /// <summary>Calls <paramref name="draw"/> for each visible effect.</summary>
    private void DrawVisible(Action<ActiveAilment> draw)
    {
        if (Newest(Layer.Behind) is { } behind) draw(behind);
        if (Newest(Layer.Before) is { } before) draw(before);
        if (Newest(Layer.AroundHead) is { } aroundHead) draw(aroundHead);
        if (Newest(Layer.Over) is { } flash && (flash.Kind == Ailment.Charged || (int)(flash.Age / BlinkTime) % 2 == 0))
            draw(flash);
    }

    /// <summary>
    /// Returns the newest effect in the given layer, or null if there is none. Effects that are fading out are only returned if there are
    /// no others.
    /// </summary>
    private ActiveAilment? Newest(Layer layer) =>
        activeAilments.FindLast(ailment => LayerOf(ailment) == layer && !ailment.IsEnding) ?? activeAilments.FindLast(ailment => LayerOf(ailment) == layer);

    private static Layer LayerOf(ActiveAilment ailment) => ailment.Kind switch
    {
        Ailment.Burning or Ailment.Smoking or Ailment.Healing => Layer.Behind,
        Ailment.Electrified or Ailment.Charged => Layer.Over,
        Ailment.Dazed => Layer.AroundHead,
        _ => Layer.Before,
    };

    /// <summary>
    /// Draws with the canvas rotation undone, so that flames always rise. <paramref name="draw"/> receives the rotated outline.
    /// </summary>
    private static void DrawUpright(Paper p, SKPath outline, Action<SKPath> draw)
    {
        var matrix = p.Canvas.TotalMatrix;
        float scale = MathF.Sqrt(MathF.Abs(matrix.ScaleX * matrix.ScaleY - matrix.SkewX * matrix.SkewY));
        var rotation = new SKMatrix(matrix.ScaleX / scale, matrix.SkewX / scale, 0, matrix.SkewY / scale, matrix.ScaleY / scale, 0, 0, 0, 1);
        if (scale < 1e-4f || !rotation.TryInvert(out var inverse)) return;

        p.Canvas.Save();
        p.Canvas.Concat(inverse);
        draw(rotation.IsIdentity ? outline : Shape.Moved(outline, rotation));
        p.Canvas.Restore();
    }
}

using SkiaSharp;

namespace Kelthorn.Look;

/// <summary>
/// The visual effects on an archer or object, such as flames or ice. They are divided into three layers: behind the figure, in front of it,
/// and lightning over both. Each layer only shows its newest effect. Call <see cref="Step"/> every frame.
/// </summary>
public sealed class Ailments
{
    /// <summary>Duration of each flash, and of the pause after it, in seconds.</summary>
    private const float BlinkTime = 0.1f;

    private readonly List<ActiveAilment> all = [];
    private float time;

    /// <summary>The layers of effects. Each of them only shows its newest effect.</summary>
    private enum Place { Behind, Before, Over }

    /// <summary>Adds an effect. Use the returned object to change its strength or to end it.</summary>
    /// <param name="kind">The effect to show.</param>
    /// <param name="seconds">
    /// Seconds until the effect begins to fade out. By default it stays until <see cref="ActiveAilment.End"/> is called.
    /// </param>
    /// <param name="strength">Initial strength, from 0 to 1. The effect grows from there.</param>
    public ActiveAilment Add(Ailment kind, float seconds = float.PositiveInfinity, float strength = 0)
    {
        var added = new ActiveAilment(kind, seconds, strength);
        all.Add(added);
        return added;
    }

    public void Step(float dt)
    {
        time += dt;
        foreach (var one in all) one.Step(dt);
        all.RemoveAll(static one => one.IsGone);
    }

    /// <summary>Draws an object together with its effects.</summary>
    /// <param name="p">Paper in the object's own coordinates. It may be rotated: flames still rise and acid still runs down.</param>
    /// <param name="outline">Returns the object's outline. Only called while there are effects.</param>
    /// <param name="wind">Wind on the screen, from -1 (to the left) to 1 (to the right).</param>
    /// <param name="draw">Draws the object without effects.</param>
    public void Draw(Paper p, Func<SKPath> outline, float wind, Action draw)
    {
        if (all.Count == 0)
        {
            draw();
            return;
        }
        var cut = outline();

        Upright(p, cut, shape => Show(one => OutlineCuts.Behind(p, shape, one.Kind, one.Strength, wind, time)));
        draw();
        Upright(p, cut, shape => Show(one => OutlineCuts.Before(p, shape, one.Kind, one.Strength, wind, time)));
    }

    internal void DrawBehind(Paper p, Body body, float wind) =>
        Show(one => BodyCuts.Behind(p, body, one.Kind, one.Strength, wind, time));

    internal void DrawBefore(Paper p, Body body, Team team, float wind) =>
        Show(one => BodyCuts.Before(p, body, one.Kind, one.Strength, team, wind, time));

    /// <summary>Calls <paramref name="draw"/> for each visible effect.</summary>
    private void Show(Action<ActiveAilment> draw)
    {
        if (Newest(Place.Behind) is { } behind) draw(behind);
        if (Newest(Place.Before) is { } before) draw(before);
        if (Newest(Place.Over) is { } flash && (flash.Kind == Ailment.Charged || (int)(flash.Age / BlinkTime) % 2 == 0))
            draw(flash);
    }

    /// <summary>Returns the newest effect in a layer. Effects that are fading out only count if there is no other.</summary>
    private ActiveAilment? Newest(Place place) =>
        all.FindLast(one => PlaceOf(one) == place && !one.IsEnding) ?? all.FindLast(one => PlaceOf(one) == place);

    private static Place PlaceOf(ActiveAilment one) => one.Kind switch
    {
        Ailment.Burning or Ailment.Smoking or Ailment.Healing => Place.Behind,
        Ailment.Electrified or Ailment.Charged => Place.Over,
        _ => Place.Before,
    };

    /// <summary>Undoes the rotation of the canvas while drawing, and rotates the outline instead.</summary>
    private static void Upright(Paper p, SKPath outline, Action<SKPath> draw)
    {
        var now = p.Canvas.TotalMatrix;
        float scale = MathF.Sqrt(MathF.Abs(now.ScaleX * now.ScaleY - now.SkewX * now.SkewY));
        var turn = new SKMatrix(now.ScaleX / scale, now.SkewX / scale, 0, now.SkewY / scale, now.ScaleY / scale, 0, 0, 0, 1);
        if (scale < 1e-4f || !turn.TryInvert(out var back)) return;

        p.Canvas.Save();
        p.Canvas.Concat(back);
        draw(turn.IsIdentity ? outline : Shape.Moved(outline, turn));
        p.Canvas.Restore();
    }
}

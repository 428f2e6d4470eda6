using SkiaSharp;

namespace Kelthorn.Look;

/// <summary>
/// What has befallen an archer or a thing, cut round its outline. One shows behind it and one before it: of several the newest has the place, and when that is
/// over the former one is seen again. Lightning flashes over both. Step it once a frame.
/// </summary>
public sealed class Ailments
{
    /// <summary>Seconds in which a flash is seen, and as many in which it isn't.</summary>
    private const float BlinkTime = 0.1f;

    private readonly List<ActiveAilment> all = [];
    private float time;

    private enum Place { Behind, Before, Over }

    /// <param name="kind">What it is.</param>
    /// <param name="seconds">How long it lasts; else until it is ended.</param>
    /// <param name="strength">At its beginning; from there it grows.</param>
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

    /// <summary>Draws a thing with what has befallen it.</summary>
    /// <param name="p">In whatever way the thing is turned: flames rise, and acid runs down.</param>
    /// <param name="outline">Of the thing, as it is drawn.</param>
    /// <param name="wind">-1 to 1, as on the screen.</param>
    /// <param name="draw">Draws the thing.</param>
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

    private void Show(Action<ActiveAilment> draw)
    {
        if (Newest(Place.Behind) is { } behind) draw(behind);
        if (Newest(Place.Before) is { } before) draw(before);
        if (Newest(Place.Over) is { } flash && (flash.Kind == Ailment.Charged || (int)(flash.Age / BlinkTime) % 2 == 0)) draw(flash);
    }

    private ActiveAilment? Newest(Place place) => all.FindLast(one => PlaceOf(one) == place && !one.IsEnding) ?? all.FindLast(one => PlaceOf(one) == place);

    private static Place PlaceOf(ActiveAilment one) => one.Kind switch
    {
        Ailment.Burning or Ailment.Smoking or Ailment.Healing => Place.Behind,
        Ailment.Electrified or Ailment.Charged => Place.Over,
        _ => Place.Before,
    };

    /// <summary>Turns the paper upright, and the outline instead.</summary>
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

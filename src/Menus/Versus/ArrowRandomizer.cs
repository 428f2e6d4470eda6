using System.Collections;
using System.Numerics;
using Kelthorn.App;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Menus;

/// <summary>Draws before everybody's eyes which arrows fill the open places of both quivers: they run through a slot in the middle and fly from there.</summary>
public sealed class ArrowRandomizer : UIScript
{
    private const float Scale = 1.8f, IconTime = 0.05f, FirstWait = 1, NextWait = 0.3f, FlightTime = 0.9f;

    /// <summary>Units of the world.</summary>
    private const float FlightHeight = 3;

    private readonly PageMaker make;
    private readonly ArrowSlot running;

    private ArrowRandomizer(PageMaker make, ArrowSlot running) => (this.make, this.running) = (make, running);

    public static ArrowRandomizer Build(PageMaker make, RectTransform frame)
    {
        var place = new SceneObject("Roulette", frame);
        var running = ArrowSlot.Build(make, place.Rect);
        place.SetActive(false);
        return frame.Object.Add(new ArrowRandomizer(make, running));
    }

    /// <summary>From the last place to the first, by turns, and the left player begins.</summary>
    public IEnumerator Run(IReadOnlyList<ArrowSlot> left, IReadOnlyList<ArrowSlot> right)
    {
        if (left.Count + right.Count == 0) yield break;
        SoundManager.PlaySound("ArrowRoulette");
        var place = running.Transform.Parent!;
        place.Object.SetActive(true);
        place.LocalScale = new(new Vector2(Scale), 1);
        var cycle = StartRoutine(Cycle());
        yield return Wait.Seconds(FirstWait);
        foreach (var target in Alternate(left, right))
        {
            StartRoutine(Fly(target));
            running.Press();
            yield return Wait.Seconds(NextWait);
        }
        cycle.Stop();
        place.Object.SetActive(false);
        yield return Wait.Seconds(FlightTime - NextWait);
    }

    public void Stop()
    {
        StopAllRoutines();
        running.Transform.Parent!.Object.SetActive(false);
    }

    internal static IEnumerable<ArrowSlot> Alternate(IReadOnlyList<ArrowSlot> left, IReadOnlyList<ArrowSlot> right)
    {
        for (int l = left.Count - 1, r = right.Count - 1; l >= 0 || r >= 0; l--, r--)
        {
            if (l >= 0) yield return left[l];
            if (r >= 0) yield return right[r];
        }
    }

    private IEnumerator Cycle()
    {
        var all = ConfigProvider.GetCloudArrowConfig().ArrowTypes;
        for (int i = 0; ; i = (i + 1) % all.Count)
        {
            running.Setup(all[i].ArrowType);
            yield return Wait.Seconds(IconTime);
        }
    }

    private IEnumerator Fly(ArrowSlot target)
    {
        var moving = ArrowSlot.Build(make, Object.Rect);
        moving.Setup(target.ArrowType);
        Vector3 from = running.Transform.Position, over = from + new Vector3(0, FlightHeight, 0);
        for (float time = 0; time < FlightTime; time += Time.Delta)
        {
            float way = time / FlightTime;
            moving.Transform.Position = MathUtils.GetBezierPoint3D(from, over, target.Transform.Position, way);
            moving.Transform.LocalScale = new(new Vector2(float.Lerp(Scale, 1, way)), 1);
            yield return null;
        }
        moving.Object.Destroy();
        target.SetRevealed(true);
        target.Press();
        SoundManager.PlaySound("ArrowRouletteSlot");
    }
}

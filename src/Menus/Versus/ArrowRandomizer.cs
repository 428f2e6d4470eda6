using System.Collections;
using System.Numerics;
using Kelthorn.App;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Menus;

/// <summary>
/// The roulette that reveals both players' random arrows before a battle. Icons cycle in a large slot, and the arrows fly from there to the
/// players' slots. This is only an animation: the arrows have already been chosen.
/// </summary>
public sealed class ArrowRandomizer : UIScript
{
    /// <summary>Scale of the roulette's slot. The players' slots have a scale of 1.</summary>
    private const float Scale = 1.8f;

    /// <summary>How long each icon is shown, in seconds.</summary>
    private const float IconTime = 0.05f;

    /// <summary>Delay before the first arrow flies, in seconds.</summary>
    private const float FirstWait = 1;

    /// <summary>Delay between two arrows, in seconds.</summary>
    private const float NextWait = 0.3f;

    private const float FlightTime = 0.9f;

    /// <summary>Height of the flight curve's control point above the roulette, in world units. The screen is 10 world units high.</summary>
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

    /// <summary>
    /// Reveals the random arrows one by one, from the last slot to the first. The players take turns, starting with the left one.
    /// </summary>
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
        yield return Wait.Seconds(FlightTime - NextWait);   // until the last arrow has arrived
    }

    public void Stop()
    {
        StopAllRoutines();
        running.Transform.Parent!.Object.SetActive(false);
    }

    /// <summary>Returns the slots in the order in which the roulette reveals them.</summary>
    internal static IEnumerable<ArrowSlot> Alternate(IReadOnlyList<ArrowSlot> left, IReadOnlyList<ArrowSlot> right)
    {
        for (int l = left.Count - 1, r = right.Count - 1; l >= 0 || r >= 0; l--, r--)
        {
            if (l >= 0) yield return left[l];
            if (r >= 0) yield return right[r];
        }
    }

    /// <summary>Keeps changing the roulette's icon until the routine is stopped.</summary>
    private IEnumerator Cycle()
    {
        var all = ConfigProvider.GetCloudArrowConfig().ArrowTypes;
        for (int i = 0; ; i = (i + 1) % all.Count)
        {
            running.Setup(all[i].ArrowType);
            yield return Wait.Seconds(IconTime);
        }
    }

    /// <summary>Moves an arrow from the roulette to a player's slot and reveals it there.</summary>
    private IEnumerator Fly(ArrowSlot target)
    {
        var moving = ArrowSlot.Build(make, Object.Rect);
        moving.Setup(target.ArrowType);
        Vector3 from = running.Transform.Position;
        Vector3 over = from + new Vector3(0, FlightHeight, 0);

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

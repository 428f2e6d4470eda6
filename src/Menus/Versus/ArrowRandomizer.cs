using System.Collections;
using System.Numerics;
using Kelthorn.App;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Menus;

/// <summary>
/// Roulette animation that reveals both players' random arrows before a battle. Arrow icons cycle in a large slot, and the arrows fly from
/// there to the players' slots. The result has already been decided when the animation starts.
/// </summary>
public sealed class ArrowRandomizer : UIScript
{
    /// <summary>Scale of the roulette's slot, relative to the players' slots.</summary>
    private const float Scale = 1.8f;

    /// <summary>How long the roulette shows each icon, in seconds.</summary>
    private const float IconTime = 0.05f;

    /// <summary>Delay before the first arrow flies to its slot, in seconds.</summary>
    private const float FirstDelay = 1;

    /// <summary>Delay between the start of one arrow's flight and the next, in seconds.</summary>
    private const float NextDelay = 0.3f;

    private const float FlightTime = 0.9f;

    /// <summary>
    /// Height of the flight path's Bézier control point above the roulette, in world units. The screen is 10 world units high.
    /// </summary>
    private const float FlightHeight = 3;

    private readonly PageMaker make;
    private readonly ArrowSlot rouletteSlot;

    private ArrowRandomizer(PageMaker make, ArrowSlot rouletteSlot) => (this.make, this.rouletteSlot) = (make, rouletteSlot);

    public static ArrowRandomizer Build(PageMaker make, RectTransform frame)
    {
        var root = new SceneObject("Roulette", frame);
        var rouletteSlot = ArrowSlot.Build(make, root.Rect);
        root.SetActive(false);
        return frame.Object.Add(new ArrowRandomizer(make, rouletteSlot));
    }

    /// <summary>
    /// Reveals the random arrows one by one, from the last slot to the first. Alternates between the players, starting with the left one.
    /// </summary>
    public IEnumerator Run(IReadOnlyList<ArrowSlot> left, IReadOnlyList<ArrowSlot> right)
    {
        if (left.Count + right.Count == 0) yield break;

        SoundManager.PlaySound("ArrowRoulette");
        var root = rouletteSlot.Transform.Parent!;
        PaperMotion.Fade(root.Object, show: true);
        root.LocalScale = new(new Vector2(Scale), 1);
        var cycle = StartRoutine(CycleIcons());
        yield return Wait.Seconds(FirstDelay);

        foreach (var target in GetRevealOrder(left, right))
        {
            StartRoutine(Fly(target));
            rouletteSlot.Press();
            yield return Wait.Seconds(NextDelay);
        }

        cycle.Stop();
        PaperMotion.Fade(root.Object, show: false);
        yield return Wait.Seconds(FlightTime - NextDelay);  // until the last arrow has arrived
    }

    public void Stop()
    {
        StopAllRoutines();
        rouletteSlot.Transform.Parent!.Object.SetActive(false);
    }

    /// <summary>Returns the slots in the order in which the roulette reveals them.</summary>
    internal static IEnumerable<ArrowSlot> GetRevealOrder(IReadOnlyList<ArrowSlot> left, IReadOnlyList<ArrowSlot> right)
    {
        for (int l = left.Count - 1, r = right.Count - 1; l >= 0 || r >= 0; l--, r--)
        {
            if (l >= 0) yield return left[l];
            if (r >= 0) yield return right[r];
        }
    }

    /// <summary>Cycles the roulette's icon through all arrow types until the routine is stopped.</summary>
    private IEnumerator CycleIcons()
    {
        var all = ConfigProvider.GetCloudArrowConfig().ArrowTypes;
        for (int i = 0; ; i = (i + 1) % all.Count)
        {
            rouletteSlot.Setup(all[i].ArrowType);
            yield return Wait.Seconds(IconTime);
        }
    }

    /// <summary>Moves an arrow from the roulette to a player's slot and reveals it there.</summary>
    private IEnumerator Fly(ArrowSlot target)
    {
        var flyingSlot = ArrowSlot.Build(make, Object.Rect);
        flyingSlot.Setup(target.ArrowType);
        Vector3 start = rouletteSlot.Transform.Position;
        Vector3 controlPoint = start + new Vector3(0, FlightHeight, 0);
        float finalScale = target.Transform.Parent!.LocalScale.X * ArrowSlot.PressedScale; // the target continues from there

        try
        {
            for (float time = 0; time < FlightTime; time += Time.Delta)
            {
                float progress = time / FlightTime;
                flyingSlot.Transform.Position = MathUtils.GetBezierPoint3D(start, controlPoint, target.Transform.Position, progress);
                flyingSlot.Transform.LocalScale = new(new Vector2(float.Lerp(Scale, finalScale, progress)), 1);
                yield return null;
            }
        }
        finally
        {
            flyingSlot.Object.Destroy();                    // also if the page closes during the flight
        }

        target.SetRevealed(true);
        target.Press();
        SoundManager.PlaySound("ArrowRouletteSlot");
    }
}

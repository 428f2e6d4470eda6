using System.Numerics;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>What moves and the camera wants to show together. Whatever comes gains weight little by little, and what has ended loses it.</summary>
public sealed class MovingObjectsAgregator : MonoSingleton<MovingObjectsAgregator>
{
    /// <summary>Weight in a second.</summary>
    private const float Gain = 2, Loss = 0.8f;

    private readonly List<TrackedObject> objects = [];
    private TrackedObject? main;

    public void AddObject(Transform it) => objects.Add(new TrackedObject(it));

    public void AddArrow(Transform it) => objects.Add(new TrackedObject(it));

    /// <summary>The last one that is followed stays in view.</summary>
    public void MarkDead(Transform it)
    {
        if (objects.Count(o => o.State != TrackState.Dead) < 2) return;
        foreach (var tracked in objects.Where(o => o.Target == it)) tracked.State = TrackState.Dead;
    }

    /// <summary>It stands apart from the others, and who follows it sets its weight.</summary>
    public void SetMain(Transform it) => main = new TrackedObject(it);

    public void SetMainWeight(float weight)
    {
        if (main is not null) main.Weight = weight;
    }

    public void Clear()
    {
        objects.Clear();
        main = null;
    }

    /// <summary>Without the main one; those that have ended count until they have lost their weight.</summary>
    public int GetNumOfObjects()
    {
        objects.RemoveAll(o => o is { State: TrackState.Dead, Weight: 0 });
        foreach (var tracked in objects.Where(o => !o.IsThere)) tracked.State = TrackState.Dead;
        return objects.Count;
    }

    public Vector3 GetCenter(bool withoutMain)
    {
        var all = withoutMain || main is null ? objects : objects.Append(main);
        float weight = all.Sum(o => o.Weight);
        if (weight == 0) return objects.Count > 0 ? objects[0].Position with { Z = 0 } : default;
        var sum = Vector3.Zero;
        foreach (var tracked in all) sum += tracked.Position * tracked.Weight;
        return sum with { Z = 0 } / weight;
    }

    /// <summary>To the farthest of those with full weight.</summary>
    public float GetRadius(Vector3 center) =>
        objects.Where(o => o.Weight >= 1).Select(o => Vector2.Distance(o.Position.XY(), center.XY())).DefaultIfEmpty().Max();

    /// <summary>Between the first two.</summary>
    public Vector3 GetMidpoint() => (objects[0].Position + objects[1].Position) / 2;

    public FramingInfo GetFramingInfo()
    {
        int count = GetNumOfObjects();
        if (count == 0) return default;
        var center = GetCenter(withoutMain: false);
        return new(center, main is null ? center : GetCenter(withoutMain: true), GetRadius(center), count);
    }

    protected override void OnFrame()
    {
        foreach (var tracked in objects) tracked.Fade(Time.Delta * Gain, Time.Delta * Loss);
    }

    protected override void Dispose() { }
}

/// <summary>What the camera has to show.</summary>
public readonly record struct FramingInfo(Vector3 Center, Vector3 CenterWithoutMain, float Radius, int Count);

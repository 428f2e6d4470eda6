using System.Numerics;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>
/// Calculates the centre of the moving objects that the camera keeps in view, such as arrows and falling birds. Each object's weight fades
/// in and out, so the view doesn't jump when an object is added or lands.
/// </summary>
public sealed class MovingObjectsAgregator : MonoSingleton<MovingObjectsAgregator>
{
    /// <summary>Weight that a new object gains per second, until it reaches the full weight of 1.</summary>
    private const float Gain = 2;

    /// <summary>Weight that an object loses per second after it has landed or been destroyed.</summary>
    private const float Loss = 0.8f;

    private readonly List<TrackedObject> objects = [];

    /// <summary>The target archer, who is weighted separately from the other objects. Null if there is none.</summary>
    private TrackedObject? mainObject;

    public void AddObject(Transform target) => objects.Add(new TrackedObject(target));

    public void AddArrow(Transform target) => objects.Add(new TrackedObject(target));

    /// <summary>
    /// Gradually stops following an object, for example after an arrow has landed. Does nothing if no other object is left, so the view
    /// stays on this one.
    /// </summary>
    public void MarkDead(Transform target)
    {
        if (objects.Count(o => o.State != TrackState.Dead) < 2) return;
        foreach (var tracked in objects.Where(o => o.Target == target)) tracked.State = TrackState.Dead;
    }

    /// <summary>
    /// Sets the main object, which is the target archer. Its weight can only be changed through <see cref="SetMainWeight"/>.
    /// </summary>
    public void SetMain(Transform target) => mainObject = new TrackedObject(target);

    public void SetMainWeight(float weight)
    {
        if (mainObject is not null) mainObject.Weight = weight;
    }

    public void Clear()
    {
        objects.Clear();
        mainObject = null;
    }

    /// <summary>
    /// Returns the number of objects, excluding the target archer. Objects that have landed still count until their weight is 0.
    /// </summary>
    public int GetNumOfObjects()
    {
        objects.RemoveAll(o => o is { State: TrackState.Dead, Weight: 0 });
        foreach (var tracked in objects.Where(o => !o.IsActive)) tracked.State = TrackState.Dead;
        return objects.Count;
    }

    /// <summary>Returns the weighted centre of all objects that the camera keeps in view.</summary>
    /// <param name="withoutMain">Whether to leave out the main object, which is the target archer.</param>
    public Vector3 GetCenter(bool withoutMain)
    {
        var all = withoutMain || mainObject is null ? objects : objects.Append(mainObject);
        float weight = all.Sum(o => o.Weight);
        if (weight == 0) return objects.Count > 0 ? objects[0].Position with { Z = 0 } : default;

        var sum = Vector3.Zero;
        foreach (var tracked in all) sum += tracked.Position * tracked.Weight;
        return sum with { Z = 0 } / weight;
    }

    /// <summary>Returns the distance from a point to the furthest object with full weight, or 0 if there is none.</summary>
    public float GetRadius(Vector3 center) =>
        objects.Where(o => o.Weight >= 1).Select(o => Vector2.Distance(o.Position.XY(), center.XY())).DefaultIfEmpty().Max();

    /// <summary>Returns the point halfway between the first two objects.</summary>
    public Vector3 GetMidpoint() => (objects[0].Position + objects[1].Position) / 2;

    public FramingInfo GetFramingInfo()
    {
        int count = GetNumOfObjects();
        if (count == 0) return default;
        var center = GetCenter(withoutMain: false);
        return new(center, mainObject is null ? center : GetCenter(withoutMain: true), GetRadius(center), count);
    }

    protected override void OnFrame()
    {
        foreach (var tracked in objects) tracked.UpdateWeight(Time.Delta * Gain, Time.Delta * Loss);
    }

    protected override void Dispose() { }
}

/// <summary>Centre and extent of the moving objects that the camera keeps in view.</summary>
/// <param name="Center">Weighted centre of all objects.</param>
/// <param name="CenterWithoutMain">Weighted centre of all objects except the main object, which is the target archer.</param>
/// <param name="Radius">Distance from the centre to the furthest object with full weight.</param>
/// <param name="Count">Number of objects, excluding the main object.</param>
public readonly record struct FramingInfo(Vector3 Center, Vector3 CenterWithoutMain, float Radius, int Count);

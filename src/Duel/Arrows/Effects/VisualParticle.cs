using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Look;
using Morvek.Common;
using Morvek.Common.Pool;

namespace Kelthorn.Arrows;

/// <summary>Little things that fly up for a moment. They come out of a pool of <see cref="PoolController"/> and go back by themselves.</summary>
public sealed class VisualParticle : Script, IPoolable
{
    private ObjectPool<VisualParticle>? pool;

    /// <summary>Seconds until it goes back.</summary>
    public required float ActiveTime { get; init; }

    /// <summary>Each time, for the world of the level.</summary>
    public Action<PaperWorld>? Colour { get; init; }

    public static VisualParticle Create(Transform parent, string resourcePath)
    {
        var made = Templates.Create(resourcePath, parent) ?? throw new ArgumentException($"There is no effect \"{resourcePath}\".", nameof(resourcePath));
        return made.Get<VisualParticle>()!;
    }

    public static VisualParticle Spawn(ObjectPool<VisualParticle> pool, Vector3 position) => SpawnRotated(pool, position, Quaternion.Identity);

    /// <param name="pool">What flies.</param>
    /// <param name="position">Where from.</param>
    /// <param name="rotation">The x axis is the way that most of it flies.</param>
    public static VisualParticle SpawnRotated(ObjectPool<VisualParticle> pool, Vector3 position, Quaternion rotation)
    {
        var particle = pool.Get();
        particle.pool = pool;
        (particle.Transform.Position, particle.Transform.Rotation) = (position, rotation);
        particle.Play();
        return particle;
    }

    /// <param name="pool">What flies.</param>
    /// <param name="point">Where from.</param>
    /// <param name="way">Where most of it flies.</param>
    public static VisualParticle SpawnToward(ObjectPool<VisualParticle> pool, Vector2 point, Vector2 way) =>
        SpawnRotated(pool, point.To_XYz(0), Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.Atan2(way.Y, way.X)));

    public void SetLayer(int layer)
    {
        Object.Layer = layer;
        foreach (var child in Transform.Children) child.Object.Layer = layer;
    }

    public void Reinit() => Object.SetActive(true);

    public void CleanUp() => Object.SetActive(false);

    public bool IsExist() => this.IsAlive();

    /// <summary>When it is where it belongs: what flies off begins there.</summary>
    private void Play()
    {
        Colour?.Invoke(LevelController.PaperWorld);
        foreach (var particles in Object.GetAllInChildren<Particles>()) particles.Play();
        RunDelayed(ActiveTime, () => pool!.Release(this));
    }
}

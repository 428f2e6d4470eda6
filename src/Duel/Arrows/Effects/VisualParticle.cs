using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Look;
using Morvek.Common;
using Morvek.Common.Pool;

namespace Kelthorn.Arrows;

/// <summary>A short particle effect from one of the pools in <see cref="PoolController"/>. Returns to its pool automatically.</summary>
public sealed class VisualParticle : Script, IPoolable
{
    private ObjectPool<VisualParticle>? pool;

    /// <summary>Time until the effect returns to its pool, in seconds.</summary>
    public required float ActiveTime { get; init; }

    /// <summary>Called each time the effect is played, to set the particle colours for the current level.</summary>
    public Action<PaperWorld>? ApplyColours { get; init; }

    /// <summary>Creates an effect from a template. To show an effect during a battle, call <see cref="Spawn"/> instead.</summary>
    public static VisualParticle Create(Transform parent, string resourcePath)
    {
        var effect = Templates.Create(resourcePath, parent)
            ?? throw new ArgumentException($"There is no effect \"{resourcePath}\".", nameof(resourcePath));
        return effect.Get<VisualParticle>()!;
    }

    /// <summary>Plays an effect from a pool at the given position.</summary>
    public static VisualParticle Spawn(ObjectPool<VisualParticle> pool, Vector3 position) => SpawnRotated(pool, position, Quaternion.Identity);

    /// <summary>Plays an effect from a pool with the given rotation.</summary>
    /// <param name="pool">Pool of the effect.</param>
    /// <param name="position">Start position of the particles.</param>
    /// <param name="rotation">Rotation of the effect. Most particles fly along its x axis.</param>
    public static VisualParticle SpawnRotated(ObjectPool<VisualParticle> pool, Vector3 position, Quaternion rotation)
    {
        var particle = pool.Get();
        particle.pool = pool;
        particle.Transform.Position = position;
        particle.Transform.Rotation = rotation;
        particle.Play();
        return particle;
    }

    /// <summary>Plays an effect from a pool, with particles that fly in the given direction.</summary>
    /// <param name="pool">Pool of the effect.</param>
    /// <param name="point">Start position of the particles.</param>
    /// <param name="direction">Direction in which most particles fly.</param>
    public static VisualParticle SpawnToward(ObjectPool<VisualParticle> pool, Vector2 point, Vector2 direction) =>
        SpawnRotated(pool, point.To_XYz(0), Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.Atan2(direction.Y, direction.X)));

    /// <summary>Sets the layer of the effect and its particles.</summary>
    public void SetLayer(int layer)
    {
        Object.Layer = layer;
        foreach (var child in Transform.Children) child.Object.Layer = layer;
    }

    public void Reinit() => Object.SetActive(true);

    public void CleanUp() => Object.SetActive(false);

    public bool IsExist() => this.IsAlive();

    /// <summary>Plays the effect. Call this after setting its position, because the particles start from there.</summary>
    private void Play()
    {
        ApplyColours?.Invoke(LevelController.PaperWorld);
        foreach (var particles in Object.GetAllInChildren<Particles>()) particles.Play();
        RunDelayed(ActiveTime, () => pool!.Release(this));
    }
}

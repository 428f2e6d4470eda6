using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Look;
using Morvek.Common;
using Morvek.Common.Pool;

namespace Kelthorn.Arrows;

/// <summary>A ring around the tip of a tesla arrow that shows the range of its lightning.</summary>
public sealed class TeslaSphere : PaperDrawable, IPoolable
{
    /// <summary>How long the ring takes to grow to its full size, in seconds.</summary>
    private const float GrowTime = 0.35f;

    private float radius;

    /// <summary>Game time at which the ring appeared, in seconds.</summary>
    private float attachTime;

    public static TeslaSphere Create(Transform parent) => new SceneObject(nameof(TeslaSphere), parent).Add<TeslaSphere>();

    /// <summary>Shows the ring around an arrow's tip.</summary>
    /// <param name="range">Range of the lightning, in world units.</param>
    /// <param name="tip">Arrow tip for the ring to follow.</param>
    public void Attach(float range, Transform tip)
    {
        radius = range;
        attachTime = Time.Now;
        Transform.SetParent(tip, keepWorld: false);
        Transform.LocalPosition = default;
    }

    /// <summary>Hides the ring and returns it to its pool.</summary>
    public void Release()
    {
        Transform.SetParent(PoolController.I.Transform);
        PoolController.I.TeslaSpheres.Release(this);
    }

    public void Reinit() => Object.SetActive(true);

    public void CleanUp() => Object.SetActive(false);

    public bool IsExist() => this.IsAlive();

    protected override void Draw(Paper paper)
    {
        float growth = Ease.Out(((Time.Now - attachTime) / GrowTime).Saturate());
        Impact.RangeRing(paper, default, radius * Style.WorldUnit * growth, Time.WrappedNow);
    }
}

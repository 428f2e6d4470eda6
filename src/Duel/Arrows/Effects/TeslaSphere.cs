using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Look;
using Morvek.Common;
using Morvek.Common.Pool;

namespace Kelthorn.Arrows;

/// <summary>A ring round the tip of a tesla arrow: so far its lightning reaches.</summary>
public sealed class TeslaSphere : PaperDrawable, IPoolable
{
    private const float GrowTime = 0.35f;

    private float radius, since;

    public static TeslaSphere Create(Transform parent) => new SceneObject(nameof(TeslaSphere), parent).Add<TeslaSphere>();

    /// <param name="reach">Of the lightning.</param>
    /// <param name="tip">Goes along with it.</param>
    public void Attach(float reach, Transform tip)
    {
        (radius, since) = (reach, Time.Now);
        Transform.SetParent(tip, keepWorld: false);
    }

    public void Release()
    {
        Transform.SetParent(PoolController.I.Transform);
        PoolController.I.TeslaSpheres.Release(this);
    }

    public void Reinit() => Object.SetActive(true);

    public void CleanUp() => Object.SetActive(false);

    public bool IsExist() => this.IsAlive();

    protected override void Draw(Paper paper) =>
        Impact.Reach(paper, default, radius * Style.Unit * Ease.Out(((Time.Now - since) / GrowTime).Saturate()), Time.Now);
}

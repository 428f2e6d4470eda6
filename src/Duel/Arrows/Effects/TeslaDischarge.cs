using System.Numerics;
using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Look;
using Morvek.Common;
using Morvek.Common.Pool;

namespace Kelthorn.Arrows;

/// <summary>A flash of lightning from a tesla arrow. It strikes its target shortly after it appears.</summary>
public sealed class TeslaDischarge : PaperDrawable, IPoolable
{
    /// <summary>Delay between the appearance of the lightning and its strike, in seconds.</summary>
    private const float StrikeDelay = 0.1f;

    /// <summary>How long the lightning is visible, in seconds.</summary>
    private const float LifeTime = 0.45f;

    private float radius;
    private Collider? target;

    /// <summary>Called when the lightning strikes. Null if there is no target or the strike is over.</summary>
    private Action<Collider>? pendingStrike;

    /// <summary>Time since the lightning appeared, in seconds. Advances every fixed step until the strike.</summary>
    private float elapsed;

    /// <summary>Game time at which the lightning appeared, in seconds.</summary>
    private float timeAtStart;

    public static TeslaDischarge Create(Transform parent) => new SceneObject(nameof(TeslaDischarge), parent).Add<TeslaDischarge>();

    /// <summary>Shows the lightning and strikes a target.</summary>
    /// <param name="range">Range of the lightning, in world units.</param>
    /// <param name="position">Start of the lightning.</param>
    /// <param name="victim">The target, or null to show the lightning without a strike.</param>
    /// <param name="onStrike">Called with the target when the lightning strikes, unless the target no longer exists.</param>
    public void Discharge(float range, Vector2 position, Collider? victim, Action<Collider> onStrike)
    {
        SoundManager.PlaySound("TeslaEffect", position.To_XYz(0));
        radius = range;
        elapsed = 0;
        timeAtStart = Time.Now;
        target = victim;
        pendingStrike = onStrike;
        Transform.Position = position.To_XYz(0);
        if (victim is not null) ActorsCounter.I.Add(this);
        else pendingStrike = null;
    }

    public void Reinit() => Object.SetActive(true);

    public void CleanUp() => Object.SetActive(false);

    public bool IsExist() => this.IsAlive();

    protected override void OnFixedStep()
    {
        if (pendingStrike is null) return;
        elapsed += Time.FixedDelta;
        if (elapsed > StrikeDelay - Time.FixedDelta / 2) Strike();
    }

    protected override void OnFrame()
    {
        if (pendingStrike is null && Time.Now - timeAtStart > LifeTime) PoolController.I.TeslaDischarges.Release(this);
    }

    protected override void OnDisabled() => CancelStrike();

    protected override void Draw(Paper paper)
    {
        int flicker = (int)((Time.Now - timeAtStart) / 0.05f); // the lightning changes its shape every 0.05 seconds
        var end = target.IsAlive() ? (target.Transform.Position - Transform.Position).XY() : default;
        Impact.Discharge(paper, default, radius * Style.WorldUnit, target is null ? null : end.ToCanvas(), flicker);
    }

    private void Strike()
    {
        var onStrike = pendingStrike!;
        CancelStrike();
        if (ActorsCounter.MayDealDamage(this) && target is { Enabled: true } && target.IsAlive()) onStrike(target);
    }

    /// <summary>Cancels the pending strike, if there is one, and lets the turn continue.</summary>
    private void CancelStrike()
    {
        pendingStrike = null;
        ActorsCounter.RemoveIfPresent(this);
    }
}

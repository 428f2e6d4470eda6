using Kelthorn.Arrows;
using Kelthorn.Level;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Held up against the rival's shots, and thrown down for one's own.</summary>
public sealed class ArcherShield : BaseObstacle
{
    public Archer Archer { get; private set; } = null!;

    public bool IsRaised => true;

    public override BitMask AcceptedDamageKinds => new(true);

    public override bool DestroysArrow => false;

    public override bool StopsArrow => false;

    public override HitSurfaceType Surface => HitSurfaceType.Resistant;

    /// <param name="active">Raised, or dropped.</param>
    /// <param name="nextFrame">Dropped a frame later.</param>
    /// <param name="force">How hard it is thrown.</param>
    public void SetActive(bool active, bool nextFrame, float force) { }

    public override float TakeDamage(Damage damage, DamageData data, ArrowController? arrow, PostEffect? effect) => damage.Base;

    public override void OnArrowHit(ArrowController arrow) { }

    public override void SetIgnoreRaycast(bool on) { }
}

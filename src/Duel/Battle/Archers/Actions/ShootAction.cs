namespace Kelthorn.Battle;

/// <summary>Shoots the arrow immediately. The action ends when the archer has lowered the bow.</summary>
public sealed class ShootAction(ArcherBody body) : ArcherAction(body)
{
    public override int Priority => 10;

    public override bool RaisesActionStarted => false;

    public override void Begin(ActionKeeper keeper)
    {
        var (aim, pull) = (Archer.AimBlend, Archer.AimPower);
        Play("shot", stance: "stand");
        Body.Bow.PlayShot();
        Body.ShakeOnShot();
        Body.RaiseArrowShot();
        Body.ArrowFactory.Shoot(aim, pull, Archer.ShotOrigin);
    }

    public override void End(bool interrupted) => Body.ResetAimState();
}

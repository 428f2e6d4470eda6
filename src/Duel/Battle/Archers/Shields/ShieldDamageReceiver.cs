using Kelthorn.Arrows;
using Kelthorn.Level;
using Kelthorn.Multiplayer;

namespace Kelthorn.Battle;

/// <summary>Applies hits to an archer's shield and reports them to the opponent's client.</summary>
public sealed class ShieldDamageReceiver(ArcherShield shield) : IObstacleDamageReceiver
{
    public float TakeDamage(Damage damage, DamageData data, ArrowController? arrow, PostEffect? effect)
    {
        var message = new OnDmgDoneToShieldData(shield.Archer.Side, damage, data, arrow?.Id ?? 0, effect?.GetStuff() ?? default, effect?.GetSubData());
        float dealt = shield.TakeDamage(damage, data, arrow, effect);
        shield.Archer.Notifier.SendHits();
        MsgRouter.Send(MsgCodeName.OnDmgDoneToShield, message);
        return dealt;
    }

    public void OnArrowHit(ArrowController arrow) { }
}

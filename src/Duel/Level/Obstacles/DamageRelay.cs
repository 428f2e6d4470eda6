using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Multiplayer;

namespace Kelthorn.Level;

/// <summary>Applies hits to an obstacle and reports them to the opponent's client.</summary>
/// <param name="obstacle">The obstacle that receives the hits.</param>
internal sealed class DamageRelay(BaseObstacle obstacle) : IObstacleDamageReceiver
{
    public float TakeDamage(Damage damage, DamageData data, ArrowController? arrow, PostEffect? effect)
    {
        float dealt = obstacle.TakeDamage(damage, data, arrow, effect);
        MsgRouter.Send(MsgCodeName.OnDmgDoneToObstacle, new OnDmgDoneToObstacleData(
            obstacle.Id, damage, data, arrow?.Id ?? 0, effect?.GetStuff() ?? default, effect?.GetSubData()));
        return dealt;
    }

    public void OnArrowHit(ArrowController arrow) => obstacle.OnArrowHit(arrow);
}

using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Multiplayer;

namespace Kelthorn.Level;

/// <summary>Takes the hits on an obstacle in this game and tells the other one.</summary>
/// <param name="obstacle">That is hit.</param>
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

using Kelthorn.Battle;
using Kelthorn.Look;

namespace Kelthorn.Level;

/// <summary>Takes some health from both archers and puts it into a heart that either of them can win.</summary>
public sealed class CreateHealthHeartEffect(CreateHealthHeartParams parameters) : BonusEffect
{
    /// <summary>Health that an archer always keeps.</summary>
    private const float MinHealth = 1;

    public override BonusIcon Icon => BonusIcon.Heart;

    public override void Apply(Archer picker, uint boxId) => PostTurnStep.I.Add(new BonusStep(isEquality: false, () =>
    {
        float health = TakeFrom(Side.Left) + TakeFrom(Side.Right);
        var heart = HeartBonObject.Create();
        heart.Init(health, RoundController.I.CreateRandom(boxId).Next(parameters.Duration.First, parameters.Duration.Second + 1));
        SpotController.Create("HeartRoute_0", 0, 0).Attach(heart, startMoving: true);
    }));

    /// <summary>Takes health from an archer and returns the amount.</summary>
    private float TakeFrom(Side side)
    {
        var archer = RoundController.I.GetArcher(side, 0);
        float taken = Math.Clamp(archer.Health.Current - MinHealth, 0, parameters.GetShare(archer.Health.Max));
        archer.Notifier.RestoreHealth(-taken);
        return taken;
    }
}

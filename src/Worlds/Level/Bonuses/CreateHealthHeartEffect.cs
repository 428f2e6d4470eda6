using Kelthorn.Battle;
using Kelthorn.Look;

namespace Kelthorn.Level;

/// <summary>
/// Bonus that takes some health from both archers and puts it into a heart. The first archer to hit the heart gets this health.
/// </summary>
public sealed class CreateHealthHeartEffect(CreateHealthHeartParams parameters) : BonusEffect
{
    /// <summary>Minimum health that the bonus leaves an archer.</summary>
    private const float MinHealth = 1;

    public override BonusIcon Icon => BonusIcon.Heart;

    public override void Apply(Archer picker, uint boxId) => PostTurnStep.I.Add(new BonusStep(isEquality: false, () =>
    {
        float health = TakeFrom(Side.Left) + TakeFrom(Side.Right);
        var heart = HeartBonObject.Create();
        heart.Init(health, RoundController.I.CreateRandom(boxId).Next(parameters.Duration.First, parameters.Duration.Second + 1));
        SpotController.Create("HeartRoute_0", 0, 0).Attach(heart, startMoving: true);
    }));

    /// <summary>Takes health from the archer on the given side and returns the amount taken.</summary>
    private float TakeFrom(Side side)
    {
        var archer = RoundController.I.GetArcher(side, 0);
        float taken = Math.Clamp(archer.Health.Current - MinHealth, 0, parameters.GetShare(archer.Health.Max));
        archer.Notifier.RestoreHealth(-taken);
        return taken;
    }
}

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

    public override void Apply(Archer picker, uint boxId) => PostTurnStep.I.Add(new BonusStep(isEquality: false, (leftHealth, rightHealth) =>
    {
        float health = TakeFrom(Side.Left, leftHealth) + TakeFrom(Side.Right, rightHealth);
        var heart = HeartBonObject.Create();
        heart.Init(health, RoundController.I.CreateRandom(boxId).Next(parameters.Duration.First, parameters.Duration.Second + 1));
        SpotController.Create("HeartRoute_0", 0, 0).Attach(heart, startMoving: true);
    }));

    /// <summary>Takes health from an archer and returns the amount taken.</summary>
    /// <param name="side">Side of the archer.</param>
    /// <param name="health">The archer's health before that.</param>
    private float TakeFrom(Side side, float health)
    {
        var archer = RoundController.I.GetArcher(side, 0);
        float taken = Math.Clamp(health - MinHealth, 0, parameters.GetShare(archer.Health.Max));
        archer.Notifier.RestoreHealth(-taken);
        return taken;
    }
}

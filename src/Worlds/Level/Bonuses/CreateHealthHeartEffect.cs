using Kelthorn.Battle;
using Kelthorn.Look;

namespace Kelthorn.Level;

/// <summary>Both archers give some health for a heart, which either of them can win.</summary>
public sealed class CreateHealthHeartEffect(CreateHealthHeartParams numbers) : BonusEffect
{
    /// <summary>Nobody gives his last.</summary>
    private const float MinHealth = 1;

    public override BonusSign Sign => BonusSign.Heart;

    public override void Apply(Archer picker, uint boxId) => PostTurnStep.I.Add(new BonusStep(isEquality: false, () =>
    {
        float health = TakeFrom(Side.Left) + TakeFrom(Side.Right);
        var heart = HeartBonObject.Create();
        heart.Init(health, RoundController.I.CreateRandom(boxId).Next(numbers.Duration.First, numbers.Duration.Second + 1));
        SpotController.Create("HeartRoute_0", 0, 0).Attach(heart, startMoving: true);
    }));

    private float TakeFrom(Side side)
    {
        var archer = RoundController.I.GetArcher(side, 0);
        float taken = Math.Clamp(archer.Health.Current - MinHealth, 0, numbers.GetShare(archer.Health.Max));
        archer.Notifier.RestoreHealth(-taken);
        return taken;
    }
}

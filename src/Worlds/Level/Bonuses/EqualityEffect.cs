using Kelthorn.Battle;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>Bonus that sets both archers' health to the average of the two.</summary>
public sealed class EqualityEffect : BonusEffect
{
    /// <summary>How long the hearts take to fly from one archer to the other, in seconds.</summary>
    private const float FlightTime = 1;

    public override BonusIcon Icon => BonusIcon.Level;

    public override float Chance => 0.5f;

    public override void Apply(Archer picker, uint boxId) => PostTurnStep.I.Add(new BonusStep(isEquality: true, static (leftHealth, rightHealth) =>
    {
        var left = RoundController.I.GetArcher(Side.Left, 0);
        var right = RoundController.I.GetArcher(Side.Right, 0);
        if (leftHealth > rightHealth) ShowGift(left, right);
        else if (leftHealth < rightHealth) ShowGift(right, left);

        int average = ((leftHealth + rightHealth) / 2).Round();
        foreach (var archer in (ReadOnlySpan<Archer>)[left, right]) archer.Notifier.RestoreHealth(average - archer.Health.Current);
    }));

    /// <summary>Shows hearts flying from the healthier archer to the other. Purely visual.</summary>
    private static void ShowGift(Archer giver, Archer taker)
    {
        var from = giver.Body.Stuff.Hips.Position;
        var delta = (taker.Body.Stuff.Hips.Position - from).XY().ToCanvas();
        TimedDrawing.Show(from, FlightTime, (paper, progress) => Impact.FlyingHearts(paper, default, delta, progress, giver.Team), order: 1);
    }
}

using System.Globalization;
using System.Text;
using Kelthorn.Level;

namespace Kelthorn.Battle;

/// <summary>
/// Writes the battle state as text, to check that both clients are in sync. In an online battle, the text must be identical on both clients
/// at the start of each turn. It therefore leaves out purely visual state and the positions of moving objects. Obstacles provide their own
/// <see cref="BaseObstacle.State"/>. Any other new state that affects the battle has to be added here.
/// </summary>
public static class BattleStateDump
{
    /// <summary>Returns the current battle state, with one item per line.</summary>
    public static string Describe()
    {
        var text = new StringBuilder();
        var (round, turns) = (RoundController.I, TurnController.I);
        Write($"turn {turns.TurnCount} {turns.CurrentLocation} wind {PlayTerms.I.GetWind()} ended {round.IsEnded}");

        foreach (var side in (ReadOnlySpan<Side>)[Side.Left, Side.Right])
            foreach (var archer in round.GetArchers(side)) WriteArcher(archer);
        foreach (var obstacle in ObstaclesController.I.Obstacles)
            if (obstacle.State is { } state) Write($"{obstacle.GetType().Name} {obstacle.Id} {state}");
        uint lastBirdId = BirdsController.Exists ? BirdsController.I.LastId : 0;
        Write(
            $"ids {ObstaclesController.I.LastIds} {DamageReceiverController.I.LastId} {MissileCounter.I.LastId} {EffectCounter.I.LastId} {lastBirdId}");
        return text.ToString();

        void Write(FormattableString line) => text.Append(line.ToString(CultureInfo.InvariantCulture)).Append('\n');

        void WriteArcher(Archer archer)
        {
            Write($"{archer.Location} health {archer.Health.Current} shield {archer.ShieldSize} {archer.ShieldHealth.Current} skipped {archer.SkippedTurns}");
            foreach (var stack in archer.ArrowStacks.Values.OrderBy(static stack => stack.ArrowType))
                Write($" {stack.GetAmount()} {stack.ArrowType} {stack.GetLevel()}");
            foreach (var effect in archer.AllPostEffects.OrderBy(static effect => effect.Id))
                Write($" effect {effect.Id} {effect.SourceType} {effect.TurnsLeft}");
        }
    }
}

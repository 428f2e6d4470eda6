using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Level;
using Morvek.Common;

namespace Kelthorn.Multiplayer;

/// <summary>Which arrow a bot takes: any, one for the wind, one that leaves something on the target, or the one that hurts most.</summary>
internal sealed class BotArrowChoice(Archer archer, int difficulty) : IBotLogger
{
    private readonly BotSettings settings = SettingsProvider.GetBotSettings();

    private readonly float randomArrowChance = SettingsProvider.GetRandomArrowChances(difficulty).Chance,
        windArrowChance = SettingsProvider.GetWindArrowsChances(difficulty).Chance,
        postEffectArrowChance = SettingsProvider.GetPostEffectArrowsChances(difficulty).Chance;

    /// <summary>Whether the last choice leaves room for a high shot: what flies well with the wind is shot flat.</summary>
    public bool ArcShotAllowed { get; private set; }

    /// <param name="target">Whom it is for.</param>
    /// <param name="wind">-5 to 5, positive to the right.</param>
    public ArrowheadType ChooseArrow(Archer target, int wind)
    {
        var available = archer.ArrowStacks.Where(static stack => stack.Value.GetAmount() != 0).ToDictionary();
        if (target.IsPostEffectOnWispling(EffectSourceType.Arrow_Fire)) available.Remove(ArrowheadType.Fire);
        ArrowheadType[] effectArrows = [.. new[] { ArrowheadType.Fire, ArrowheadType.Ice, ArrowheadType.Tesla }.Where(available.ContainsKey)];
        var windArrows = FindWindArrows(available, wind);

        if (Roll("Random Arrow Chances", randomArrowChance)) return available.Keys.ElementAt(Rnd.Random(0, available.Count));
        if (windArrows.Length > 0 && Roll("Wind Arrow Chances", windArrowChance)) return windArrows.GetRandomElement();
        if (effectArrows.Length > 0 && Roll("Post Effect Arrow Chances", postEffectArrowChance)) return effectArrows.GetRandomElement();
        return FindStrongest(available);
    }

    private ArrowheadType[] FindWindArrows(Dictionary<ArrowheadType, ArrowTypeLevel> available, int wind)
    {
        bool isRight = archer.Side == Side.Right;
        HashSet<int> usual = settings.GetAvailableWinds(isRight), notDirect = settings.GetDirectExcludedWinds(isRight), notArc = settings.GetArcExcludedWinds(isRight);
        LogSet("Available Winds", usual);
        LogSet("Direct Excl Winds", notDirect);
        LogSet("Arc Excl Winds", notArc);
        LogSet("Upwind Arrows", settings.UpwindArrows);
        LogSet("Downwind Arrows", settings.DownwindArrows);

        bool isUsual = usual.Contains(wind);
        ArrowheadType[] found = [.. (isUsual ? settings.UpwindArrows : settings.DownwindArrows).Where(available.ContainsKey)];
        ArcShotAllowed = isUsual || found.Length == 0;
        if ((ObstaclesController.I.IsDirectShotAvailable() ? notDirect : notArc).Contains(wind))
            foreach (var arrow in settings.UpwindArrows) available.Remove(arrow);
        return found;
    }

    private ArrowheadType FindStrongest(Dictionary<ArrowheadType, ArrowTypeLevel> available)
    {
        float bowDamage = archer.Body.ArrowFactory.GetBowParams().Damage;
        Dictionary<ArrowheadType, float> damages = available.ToDictionary(static stack => stack.Key, stack => DamageOf(stack.Value, bowDamage));
        foreach (var (arrow, damage) in damages) this.LogBot($"{arrow} Damage with Bow : {damage}");
        float most = damages.Values.Max();
        return damages.Where(arrow => arrow.Value == most).Select(static arrow => arrow.Key).ToArray().GetRandomElement();
    }

    /// <summary>Fire takes its time.</summary>
    private static float DamageOf(ArrowTypeLevel stack, float bowDamage)
    {
        var numbers = stack.GetLevelConfig().ArrowheadParams!;
        float damage = numbers.ArrowDamage + bowDamage;
        return numbers.Other is Fire fire ? MathF.Truncate(damage / fire.PostDur) : damage;
    }

    private bool Roll(string name, float chance)
    {
        bool succeeds = Rnd.Chance(chance);
        this.LogBot($"{name}: {(succeeds ? "true" : "false")}");
        return succeeds;
    }

    private void LogSet<T>(string name, IEnumerable<T> items) => this.LogBot($"{name}: {string.Concat(items.Select(static item => $" {item}"))}");
}

using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Level;
using Morvek.Common;

namespace Kelthorn.Multiplayer;

/// <summary>
/// Chooses a bot's arrow: a random one, one that suits the wind, one with a status effect, or the one with the most damage.
/// </summary>
internal sealed class BotArrowChoice(Archer archer, int difficulty) : IBotLogger
{
    private readonly BotSettings settings = SettingsProvider.GetBotSettings();

    private readonly float randomArrowChance = SettingsProvider.GetRandomArrowChances(difficulty).Chance;
    private readonly float windArrowChance = SettingsProvider.GetWindArrowsChances(difficulty).Chance;
    private readonly float postEffectArrowChance = SettingsProvider.GetPostEffectArrowsChances(difficulty).Chance;

    /// <summary>
    /// Whether the bot may shoot in a high arc this turn. False in a strong headwind if the bot has arrows suited to it. Updated by
    /// <see cref="ChooseArrow"/>.
    /// </summary>
    public bool ArcShotAllowed { get; private set; }

    /// <summary>Chooses the arrow for the next shot.</summary>
    /// <param name="target">The archer to shoot at.</param>
    /// <param name="wind">Wind strength, from -5 to 5. Positive winds blow to the right.</param>
    public ArrowheadType ChooseArrow(Archer target, int wind)
    {
        var available = archer.ArrowStacks.Where(static stack => stack.Value.GetAmount() != 0).ToDictionary();
        if (target.IsPostEffectOnWispling(EffectSourceType.Arrow_Fire)) available.Remove(ArrowheadType.Fire);
        ArrowheadType[] effectArrows = [.. new[] { ArrowheadType.Fire, ArrowheadType.Ice, ArrowheadType.Tesla }.Where(available.ContainsKey)];
        var windArrows = FindWindArrows(available, wind);

        if (Roll("Random Arrow Chances", randomArrowChance))
            return available.Keys.ElementAt(Rnd.Random(0, available.Count));
        if (windArrows.Length > 0 && Roll("Wind Arrow Chances", windArrowChance))
            return windArrows.GetRandomElement();
        if (effectArrows.Length > 0 && Roll("Post Effect Arrow Chances", postEffectArrowChance))
            return effectArrows.GetRandomElement();
        return FindStrongest(available);
    }

    /// <summary>Returns the bot's arrows that suit the wind.</summary>
    /// <param name="available">The bot's available arrows. Those that it must not use in this wind are removed.</param>
    /// <param name="wind">Wind strength, from -5 to 5. Positive winds blow to the right.</param>
    private ArrowheadType[] FindWindArrows(Dictionary<ArrowheadType, ArrowTypeLevel> available, int wind)
    {
        bool isRight = archer.Side == Side.Right;
        var upwindArrowWinds = settings.GetAvailableWinds(isRight);
        var directExcludedWinds = settings.GetDirectExcludedWinds(isRight);
        var arcExcludedWinds = settings.GetArcExcludedWinds(isRight);
        LogSet("Available Winds", upwindArrowWinds);
        LogSet("Direct Excl Winds", directExcludedWinds);
        LogSet("Arc Excl Winds", arcExcludedWinds);
        LogSet("Upwind Arrows", settings.UpwindArrows);
        LogSet("Downwind Arrows", settings.DownwindArrows);

        bool suitsUpwindArrows = upwindArrowWinds.Contains(wind);
        ArrowheadType[] found = [.. (suitsUpwindArrows ? settings.UpwindArrows : settings.DownwindArrows).Where(available.ContainsKey)];
        ArcShotAllowed = suitsUpwindArrows || found.Length == 0;

        var excludedWinds = ObstaclesController.I.IsDirectShotAvailable() ? directExcludedWinds : arcExcludedWinds;
        if (excludedWinds.Contains(wind))
        {
            foreach (var arrow in settings.UpwindArrows) available.Remove(arrow);
        }
        return found;
    }

    private ArrowheadType FindStrongest(Dictionary<ArrowheadType, ArrowTypeLevel> available)
    {
        float bowDamage = archer.Body.ArrowFactory.GetBowParams().Damage;
        Dictionary<ArrowheadType, float> damages = available.ToDictionary(static stack => stack.Key, stack => GetDamage(stack.Value, bowDamage));
        foreach (var (arrow, damage) in damages) this.LogBot($"{arrow} Damage with Bow : {damage}");
        float maxDamage = damages.Values.Max();
        return damages.Where(arrow => arrow.Value == maxDamage).Select(static arrow => arrow.Key).ToArray().GetRandomElement();
    }

    /// <summary>
    /// Returns an arrow's damage for comparison with other arrows. Fire arrows are rated lower, because their damage is spread over several
    /// turns.
    /// </summary>
    private static float GetDamage(ArrowTypeLevel stack, float bowDamage)
    {
        var arrowhead = stack.GetLevelConfig().ArrowheadParams!;
        float damage = arrowhead.ArrowDamage + bowDamage;
        return arrowhead.Other is Fire fire ? MathF.Truncate(damage / fire.PostDur) : damage;
    }

    private bool Roll(string name, float chance)
    {
        bool succeeds = Rnd.Chance(chance);
        this.LogBot($"{name}: {(succeeds ? "true" : "false")}");
        return succeeds;
    }

    private void LogSet<T>(string name, IEnumerable<T> items) => this.LogBot($"{name}: {string.Concat(items.Select(static item => $" {item}"))}");
}

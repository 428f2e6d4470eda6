using Kelthorn.Arrows;
using Kelthorn.Content;
using Morvek.Common;

namespace Kelthorn.Multiplayer;

/// <summary>
/// Determines how accurately a bot shoots. Its tables list ranges for the aiming error, from the least to the most accurate. The bot moves
/// on by one row after a miss, and returns to its starting row after a hit. A lucky hit raises the starting row for the rest of the battle.
/// Ice and lightning effects move the bot back by several rows.
/// </summary>
internal sealed class BotDispersion(int difficulty) : IBotLogger
{
    private readonly PairFloat[] dispersions = GetRows(SettingsProvider.GetDispersions(difficulty));
    private readonly PairFloat[] arcDispersions = GetRows(SettingsProvider.GetArcDispersions(difficulty));

    /// <summary>
    /// Ranges for the chance that a hit makes the bot more accurate for the rest of the battle. The first range applies until this has
    /// happened once, the second after that.
    /// </summary>
    private readonly PairFloat[] accuracyGainChances = GetRows(SettingsProvider.GetIncreaseAccuracy(difficulty));

    private readonly float randomDispersionChance = SettingsProvider.GetRandomDispersionChances(difficulty).Chance;
    private readonly BotSettings settings = SettingsProvider.GetBotSettings();
    private int dispersionIndex, minDispersionIndex, accuracyGainIndex;

    /// <summary>Whether the current ice or lightning effect has already made the bot less accurate.</summary>
    private bool effectShiftApplied;

    public int DispersionIndex => dispersionIndex;

    /// <summary>Returns the current range of the aiming error, in hundredths of the full aiming range.</summary>
    public PairFloat GetRange(bool isArc) => (isArc ? arcDispersions : dispersions)[dispersionIndex];

    public void SetDispersionIndex(int i) => dispersionIndex = Math.Clamp(i, 0, dispersions.Length - 1);

    /// <summary>Chooses the accuracy table row for the next shot. Call this once per turn.</summary>
    /// <param name="effect">The ice or lightning effect that is currently on the bot, or None.</param>
    /// <param name="isNewEffect">Whether an ice or lightning effect has been added since the bot's last turn.</param>
    /// <param name="wasTargetHit">Whether the target has been hit since the bot's last turn.</param>
    public void UpdateDispersionIndex(EffectSourceType effect, bool isNewEffect, bool wasTargetHit)
    {
        bool isHindered = effect != EffectSourceType.None;
        if (wasTargetHit && !isNewEffect) RollIncreasedAccuracy();

        if (isNewEffect || (isHindered && !effectShiftApplied))
        {
            if (!effectShiftApplied) ApplyEffectDispersionShift(effect);
            effectShiftApplied = true;
        }
        else if (wasTargetHit)
        {
            effectShiftApplied = isHindered;
            RollDispersionIndex();
        }
        else if (!isHindered)
        {
            bool wasThrownBack = effectShiftApplied && dispersionIndex < minDispersionIndex;
            SetDispersionIndex(wasThrownBack ? minDispersionIndex : dispersionIndex + 1);
            effectShiftApplied = false;
        }
    }

    private static PairFloat[] GetRows(DispersionSettings table) => [.. table.All.Select(static row => row.Value)];

    private void ApplyEffectDispersionShift(EffectSourceType effect) => SetDispersionIndex(dispersionIndex + effect switch
    {
        EffectSourceType.Arrow_Tesla => settings.ChangeIndexDispertionArrowTESLA,
        EffectSourceType.Arrow_Ice => settings.ChangeIndexDispertionArrowICE,
        _ => 0,
    });

    private void RollIncreasedAccuracy()
    {
        float chance = accuracyGainChances[accuracyGainIndex].GetRandom();
        this.LogBot($"Random Increased Accuracy value Chances: {chance}");
        bool isLucky = Rnd.Chance(chance);
        this.LogBot($"Random Increased Accuracy Chances: {Format(isLucky)}");
        if (!isLucky) return;

        accuracyGainIndex = Math.Min(1, accuracyGainChances.Length - 1);
        minDispersionIndex = Math.Min(minDispersionIndex + 1, dispersions.Length - 1);
    }

    private void RollDispersionIndex()
    {
        bool isRandom = Rnd.Chance(randomDispersionChance);
        SetDispersionIndex(isRandom ? Rnd.Random(minDispersionIndex, dispersions.Length) : minDispersionIndex);
        this.LogBot($"Random Index Dispersion Chances: {Format(isRandom)}, CurrentDispersionIndex = {dispersionIndex}");
    }

    private static string Format(bool value) => value ? "true" : "false";
}

using Kelthorn.Arrows;
using Kelthorn.Content;
using Morvek.Common;

namespace Kelthorn.Multiplayer;

/// <summary>
/// How far a bot errs. Its tables have rows that grow narrower: each miss takes it one row on, a hit back to its first. A lucky hit teaches it something: then its
/// first row lies further on for the rest of the battle. Cold and electricity throw it back by some rows.
/// </summary>
internal sealed class BotDispersion(int difficulty) : IBotLogger
{
    private readonly PairFloat[] dispersions = Rows(SettingsProvider.GetDispersions(difficulty)),
        arcDispersions = Rows(SettingsProvider.GetArcDispersions(difficulty)),
        increasedAccuracy = Rows(SettingsProvider.GetIncreaseAccuracy(difficulty));

    private readonly float randomDispersionChance = SettingsProvider.GetRandomDispersionChances(difficulty).Chance;
    private readonly BotSettings settings = SettingsProvider.GetBotSettings();
    private int dispersionIndex, minDispersionIndex, increasedAccuracyIndex;
    private bool effectShiftApplied;

    public int DispersionIndex => dispersionIndex;

    /// <summary>Hundredths of the aim.</summary>
    public PairFloat GetRange(bool isArc) => (isArc ? arcDispersions : dispersions)[dispersionIndex];

    public void SetDispersionIndex(int i) => dispersionIndex = Math.Clamp(i, 0, dispersions.Length - 1);

    /// <summary>Once for each turn.</summary>
    /// <param name="effect">Ice or lightning that is on the bot now.</param>
    /// <param name="isNew">One of them has come over it since its last turn.</param>
    /// <param name="wasHit">Its target has been hit since.</param>
    public void UpdateDispersionIndex(EffectSourceType effect, bool isNew, bool wasHit)
    {
        bool isHindered = effect != EffectSourceType.None;
        if (wasHit && !isNew) RollIncreasedAccuracy();
        if (isNew || (isHindered && !effectShiftApplied))
        {
            if (!effectShiftApplied) ApplyEffectDispersionShift(effect);
            effectShiftApplied = true;
        }
        else if (wasHit)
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

    private static PairFloat[] Rows(DispersionSettings table) => [.. table.All.Select(static row => row.Value)];

    private void ApplyEffectDispersionShift(EffectSourceType effect) => SetDispersionIndex(dispersionIndex + effect switch
    {
        EffectSourceType.Arrow_Tesla => settings.ChangeIndexDispertionArrowTESLA,
        EffectSourceType.Arrow_Ice => settings.ChangeIndexDispertionArrowICE,
        _ => 0,
    });

    private void RollIncreasedAccuracy()
    {
        float chance = increasedAccuracy[increasedAccuracyIndex].GetRandom();
        this.LogBot($"Random Increased Accuracy value Chances: {chance}");
        bool isLucky = Rnd.Chance(chance);
        this.LogBot($"Random Increased Accuracy Chances: {Name(isLucky)}");
        if (!isLucky) return;
        increasedAccuracyIndex = Math.Min(1, increasedAccuracy.Length - 1);
        minDispersionIndex = Math.Min(minDispersionIndex + 1, dispersions.Length - 1);
    }

    private void RollDispersionIndex()
    {
        bool isRandom = Rnd.Chance(randomDispersionChance);
        SetDispersionIndex(isRandom ? Rnd.Random(minDispersionIndex, dispersions.Length) : minDispersionIndex);
        this.LogBot($"Random Index Dispersion Chances: {Name(isRandom)}, CurrentDispersionIndex = {dispersionIndex}");
    }

    private static string Name(bool value) => value ? "true" : "false";
}

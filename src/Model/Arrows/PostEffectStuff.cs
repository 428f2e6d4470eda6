namespace Kelthorn.Arrows;

/// <summary>Data common to all status effects.</summary>
/// <param name="Duration">Number of turns that the effect lasts.</param>
/// <param name="KeepType">Whether the effect can be transferred to another archer.</param>
/// <param name="Single">
/// Whether the effect is exclusive. An archer can only have one exclusive effect, and a new one replaces it. Other effects act side by
/// side.
/// </param>
/// <param name="SourceType">Cause of the effect.</param>
/// <param name="Damage">Damage or healing per turn, as shown in the tooltip.</param>
public readonly record struct PostEffectStuff(int Duration, KeepType KeepType, bool Single, EffectSourceType SourceType, float Damage);

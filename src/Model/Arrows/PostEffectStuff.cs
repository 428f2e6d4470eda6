namespace Kelthorn.Arrows;

/// <summary>Data common to all status effects.</summary>
/// <param name="Duration">Duration of the effect, in turns.</param>
/// <param name="KeepType">Whether a dispel arrow can transfer the effect to another archer.</param>
/// <param name="Single">
/// Whether the effect is exclusive. An archer can only have one exclusive effect at a time, so a new one replaces it. Other effects can be
/// combined.
/// </param>
/// <param name="SourceType">Cause of the effect.</param>
/// <param name="Damage">Damage or healing per turn, shown in the effect's tooltip.</param>
public readonly record struct PostEffectStuff(int Duration, KeepType KeepType, bool Single, EffectSourceType SourceType, float Damage);

namespace Kelthorn.Arrows;

/// <summary>What all effects that stay on an archer have in common.</summary>
/// <param name="Duration">Turns.</param>
/// <param name="KeepType">Whether it can pass to another archer.</param>
/// <param name="Single">It takes the one place for such effects instead of standing beside others.</param>
/// <param name="SourceType">What left it.</param>
/// <param name="Damage">In a turn, or the health that it brings; its tip says so.</param>
public readonly record struct PostEffectStuff(int Duration, KeepType KeepType, bool Single, EffectSourceType SourceType, float Damage);

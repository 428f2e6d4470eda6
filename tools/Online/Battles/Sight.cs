namespace Kelthorn.Tools.Online;

/// <summary>Something that a player saw or heard at a certain moment of a duel.</summary>
/// <param name="Turn">Number of the turn, starting at 1. 0 before the camera has reached the first shooter.</param>
/// <param name="Time">Time since the start of the turn, in seconds.</param>
/// <param name="What">Name of the object or sound that the player noticed, such as "Bird Dropper" or "sound ArrowHit".</param>
/// <param name="State">Further details that must be the same for both players, such as the state of an obstacle.</param>
/// <param name="X">x coordinate in the level, in world units. 0 for everything that isn't part of the level, such as the HUD.</param>
/// <param name="Y">y coordinate in the level, in world units.</param>
internal sealed record Sight(int Turn, float Time, string What, string State, float X, float Y)
{
    /// <summary>Whether this is a sound rather than something visible.</summary>
    public bool IsSound => What.StartsWith(SoundPrefix, StringComparison.Ordinal);

    /// <summary>Beginning of <see cref="What"/> for sounds.</summary>
    public const string SoundPrefix = "sound ";

    public override string ToString() => FormattableString.Invariant($"{What} {State} at ({X:0.0}, {Y:0.0}), turn {Turn}, {Time:0.00} s");
}

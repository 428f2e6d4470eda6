namespace Kelthorn.Sound.Synthesis;

/// <summary>The words of a layer as they hold for one note: chance is drawn, "*" is filled in.</summary>
internal sealed class Words(Layer layer, Note note, Random random)
{
    /// <summary>A number that stays. "*1" is the length of the note.</summary>
    public float this[string word, float otherwise] =>
        layer.Words.TryGetValue(word, out var curves) ? curves[0].DrawOne(random, note.Seconds) : otherwise;

    /// <summary>A gain as a factor.</summary>
    public float Gain => layer.Words.TryGetValue("gain", out var curves) ? Loudness.Amplitude(curves[0].DrawOne(random, decibels: true)) : 1;

    /// <summary>A number that moves during the life of the sound. Which: the first or the second one after the word.</summary>
    public BreakpointCurve Course(string word, float life, float otherwise, int which = 0) =>
        layer.Words.TryGetValue(word, out var curves)
            ? curves[which].Draw(random, life, decibels: word == "gain")
            : Synthesis.BreakpointCurve.Constant(otherwise);

    public bool Has(string word) => layer.Words.ContainsKey(word);

    /// <summary>The pitch of the layer during the given time.</summary>
    public BreakpointCurve Pitch(float life) => layer.Pitches.Count > 0 ? layer.Pitches[0].Draw(random, life, note.Hz) : Synthesis.BreakpointCurve.Constant(0);

    public Random Random => random;
}

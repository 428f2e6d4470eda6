namespace Kelthorn.Sound.Synthesis;

/// <summary>Evaluates the parameters of a layer for one note. Values with a random deviation differ on each call.</summary>
internal sealed class Words(Layer layer, Note note, Random random)
{
    /// <summary>
    /// Returns a parameter that stays constant during the sound, or a default value if the layer doesn't set it. "*1" is the length of the
    /// note.
    /// </summary>
    public float this[string word, float otherwise] =>
        layer.Words.TryGetValue(word, out var curves) ? curves[0].DrawOne(random, note.Seconds) : otherwise;

    /// <summary>Volume factor at the start of the layer.</summary>
    public float Gain => layer.Words.TryGetValue("gain", out var curves) ? Loudness.Amplitude(curves[0].DrawOne(random, decibels: true)) : 1;

    /// <summary>Returns a parameter that can change during the sound.</summary>
    /// <param name="word">Name of the parameter.</param>
    /// <param name="life">Duration of the sound, in seconds.</param>
    /// <param name="otherwise">Value if the layer doesn't set the parameter.</param>
    /// <param name="which">Index of the value, for parameters that take several.</param>
    public BreakpointCurve Course(string word, float life, float otherwise, int which = 0) =>
        layer.Words.TryGetValue(word, out var curves)
            ? curves[which].Draw(random, life, decibels: word == "gain")
            : BreakpointCurve.Constant(otherwise);

    public bool Has(string word) => layer.Words.ContainsKey(word);

    /// <summary>Returns the written pitch of the layer in Hz, without vibrato or drift.</summary>
    /// <param name="life">Time during which the pitch changes, in seconds.</param>
    public BreakpointCurve Pitch(float life) =>
        layer.Pitches.Count > 0 ? layer.Pitches[0].Draw(random, life, note.Hz) : BreakpointCurve.Constant(0);

    public Random Random => random;
}

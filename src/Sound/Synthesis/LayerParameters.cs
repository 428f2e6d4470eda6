namespace Kelthorn.Sound.Synthesis;

/// <summary>Evaluates the parameters of a layer for one note. Randomised parameters return a different value on each call.</summary>
internal sealed class LayerParameters(Layer layer, Note note, Random random)
{
    /// <summary>
    /// Value of a parameter that stays constant during the sound, or the default value if the layer doesn't set it. In the sound file, "*2"
    /// means twice the length of the note.
    /// </summary>
    public float this[string name, float defaultValue] =>
        layer.Parameters.TryGetValue(name, out var curves) ? curves[0].EvaluateConstant(random, note.Seconds) : defaultValue;

    /// <summary>The layer's initial volume factor.</summary>
    public float Gain =>
        layer.Parameters.TryGetValue("gain", out var curves)
            ? Loudness.DecibelsToFactor(curves[0].EvaluateConstant(random, inDecibels: true))
            : 1;

    /// <summary>Returns the curve of a parameter that can change during the sound.</summary>
    /// <param name="name">Name of the parameter.</param>
    /// <param name="duration">Duration of the sound, in seconds.</param>
    /// <param name="defaultValue">Value to use if the layer doesn't set the parameter.</param>
    /// <param name="index">Index of the value, for parameters that take several.</param>
    public BreakpointCurve GetCurve(string name, float duration, float defaultValue, int index = 0) =>
        layer.Parameters.TryGetValue(name, out var curves)
            ? curves[index].Evaluate(random, duration, inDecibels: name == "gain")
            : BreakpointCurve.Constant(defaultValue);

    public bool Has(string name) => layer.Parameters.ContainsKey(name);

    /// <summary>Returns the layer's pitch in Hz as written in the sound file, without vibrato or drift.</summary>
    /// <param name="duration">Time over which the pitch changes, in seconds.</param>
    public BreakpointCurve GetPitch(float duration) =>
        layer.Pitches.Count > 0 ? layer.Pitches[0].Evaluate(random, duration, note.Hz) : BreakpointCurve.Constant(0);

    public Random Random => random;
}

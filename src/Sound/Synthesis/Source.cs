namespace Kelthorn.Sound.Synthesis;

/// <summary>Base class for sound sources, which generate the raw sound of a layer sample by sample.</summary>
internal abstract class Source
{
    /// <summary>Whether the sound decays by itself. If not, the volume envelope fades it out.</summary>
    public virtual bool DecaysByItself => false;

    /// <summary>Returns the next sample.</summary>
    /// <param name="hz">Current pitch in Hz. Sources with a fixed pitch ignore this value.</param>
    public abstract float Next(float hz);
}

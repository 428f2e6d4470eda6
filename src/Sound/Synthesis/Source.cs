namespace Kelthorn.Sound.Synthesis;

/// <summary>What makes the raw sound of a layer, one number after the other.</summary>
internal abstract class Source
{
    /// <summary>It rings out by itself, so the volume need not fall.</summary>
    public virtual bool Fades => false;

    public abstract float Next(float hz);
}

namespace Kelthorn.Engine;

/// <summary>What happens at the ends of a list: nothing holds it, it stretches and springs back, or it stops.</summary>
public enum ScrollLimit { Free, Elastic, Clamped }

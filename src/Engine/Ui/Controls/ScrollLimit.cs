namespace Kelthorn.Engine;

/// <summary>
/// How a <see cref="ScrollView"/> behaves at the ends of its content: it keeps scrolling, stretches and springs back, or stops.
/// </summary>
public enum ScrollLimit { Free, Elastic, Clamped }

namespace Kelthorn.Engine;

/// <summary>Coarse drawing order. Everything in a higher layer is drawn on top of everything in a lower one.</summary>
public enum SortingLayer { Default = 0, Front = 1 }

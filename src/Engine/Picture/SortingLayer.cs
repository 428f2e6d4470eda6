namespace Kelthorn.Engine;

/// <summary>Coarse drawing order. Everything in a later layer is drawn over everything in an earlier one.</summary>
public enum SortingLayer { Default = 0, Front = 1 }

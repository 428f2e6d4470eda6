namespace Kelthorn.Engine;

/// <summary>The coarsest order of drawing: all of a later layer lies over all of an earlier one.</summary>
public enum SortingLayer { Default = 0, Front = 1 }

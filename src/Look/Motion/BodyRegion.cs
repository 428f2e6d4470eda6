namespace Kelthorn.Look;

/// <summary>Parts of the body, from the ground up: where a move starts and where a blow hurts.</summary>
public enum BodyRegion { Leg, Hips, Belly, Chest, Head }

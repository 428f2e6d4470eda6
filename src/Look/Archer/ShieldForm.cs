namespace Kelthorn.Look;

/// <summary>
/// Size and shape of a shield. Small shields are round, medium ones taper downwards, and big ones are tall with straight sides.
/// </summary>
public enum ShieldForm { Small, Medium, Big }

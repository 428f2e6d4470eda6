namespace Kelthorn.Engine;

/// <summary>How a button or its kin looks at the moment.</summary>
public enum ControlState { Rest, Hover, Pressed, Off }

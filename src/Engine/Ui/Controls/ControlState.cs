namespace Kelthorn.Engine;

/// <summary>Visual state of a button or other control. Rest is the normal state, and Off means disabled.</summary>
public enum ControlState { Rest, Hover, Pressed, Off }

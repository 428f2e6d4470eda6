namespace Kelthorn.Look;

public enum ButtonState { Rest, Hover, Pressed, Off }

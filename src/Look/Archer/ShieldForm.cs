namespace Kelthorn.Look;

public enum ShieldForm { Small, Medium, Big }

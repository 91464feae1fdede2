namespace Magpie.Core;

/// The channels that have a volume of their own. The numbers stand in save files.
public enum AudioType { Music = 0, Sound = 1 }

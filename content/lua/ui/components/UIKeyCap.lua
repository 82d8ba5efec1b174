Component "UIKeyCap"

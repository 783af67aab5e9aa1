function OnInit()
	play(self, "Effect_Cowboy")
end
